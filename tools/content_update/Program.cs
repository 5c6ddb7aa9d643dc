using System.Security.Cryptography;
using Core;
using Engine.Content;

// Makes an update of the content as it is now, for players who have this version of the program:
//   dotnet run --project tools/content_update -- 7 ../tansy.pem
// The number has to grow. The file holds the makers' key, and is made where there is none: keep it to yourself.
if (args is not [var wanted, var keyFile] || !int.TryParse(wanted, out var number) || number < 1)
{
    Console.Error.WriteLine("usage: ContentUpdate NUMBER KEY.pem");
    return 2;
}

using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
if (File.Exists(keyFile)) key.ImportFromPem(File.ReadAllText(keyFile));
else
{
    using var file = File.Create(keyFile);
    if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(file.SafeFileHandle, UnixFileMode.UserRead | UnixFileMode.UserWrite);
    file.Write(System.Text.Encoding.ASCII.GetBytes(key.ExportPkcs8PrivateKeyPem()));
}

var known = Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());
if (GameConfig.Setting("ContentKey") != known)
{
    Console.Error.WriteLine($"""
        Players take updates only from whom their program knows. Write this into content/settings/LiveUpdate/gameconfig.xml,
        with the address of your service, before you publish the program:
          <ContentKey value="{known}"/>
        """);
    return 1;
}

string[] forDevelopers = ["state.txt", "scripts.md"];
var folder = Path.GetFullPath(Path.Combine(Assets.Folder, "..", CCD.BuildPath));
if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
foreach (var file in Directory.GetFiles(Assets.Folder, "*", SearchOption.AllDirectories))
{
    var path = Path.GetRelativePath(Assets.Folder, file);
    if (forDevelopers.Contains(path)) continue;
    Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, path))!);
    File.Copy(file, Path.Combine(folder, path));
}
ContentCatalogue.Write(folder, LoginModule.GetVersion(), number, key);
Console.WriteLine($"Update {number} for version {LoginModule.GetVersion()} lies in {folder}. Put all of it on your service, as the release \"formal\".");
return 0;
