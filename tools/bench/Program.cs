using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Drawing;

using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
var camera = new SceneObject("Camera").Add<Camera>();
camera.Transform.Position = new Vector3(0, 0, -10);
var random = new Random(1);
var tex = Enumerable.Range(0, 4).Select(_ => { var t = new Texture(128, 128); var b = new byte[128 * 128 * 4]; random.NextBytes(b); for (int i = 3; i < b.Length; i += 4) b[i] = 255; t.Write(0, 0, 128, 128, b); return t; }).ToArray();
for (var i = 0; i < 300; i++)
{
    var s = new SceneObject("S").Add<SpriteRenderer>();
    s.Sprite = new Sprite(tex[i % 4], "s", Vector2.Zero, Vector2.One, new Vector2(116, 116));
    s.Transform.Position = new Vector3(random.NextSingle() * 5 - 2.5f, random.NextSingle() * 9 - 4.5f, 0);
}
for (var i = 0; i < 30; i++) World.Current.Step(1 / 60f);
Screen.Read();
var w = Stopwatch.StartNew(); var c = Process.GetCurrentProcess().TotalProcessorTime;
for (var i = 0; i < 100; i++) { World.Current.Step(1 / 60f); }
Screen.Read();
Console.WriteLine($"{w.Elapsed.TotalMilliseconds / 100:0.00} ms a frame, {(Process.GetCurrentProcess().TotalProcessorTime - c).TotalMilliseconds / 100:0.00} CPU");
