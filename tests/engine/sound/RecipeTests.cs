/*
 * Checks how sound recipes written in XML become clips, tunes and banks. Each test writes its
 * files, runs Build and reads the result of Mistakes, which is empty when all went well. Good
 * recipes are then loaded by name, played through the mixer by Heard and measured, mostly with
 * Pitch. Bad ones must yield one exact message with file and line.
 */
using Engine.Content;
using Engine.Sound;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine.Sound;

public sealed class RecipeTests : ContentTest
{
    /// <summary>
    /// Its full sustain keeps a held note steady, and its short release makes rests silent soon,
    /// which the measurements below need.
    /// </summary>
    const string Instruments = "<Instruments><Instrument name='pipe'><Tone decay='0.1' sustain='1' release='0.01'/></Instrument></Instruments>";

    [Fact]
    public void A_sound_becomes_a_clip_as_loud_as_its_recipe_says()
    {
        Write("sounds/instruments.xml", Instruments);
        // Four steps of 0.5 seconds make two seconds: a note held for two steps, a rest from 1.0
        // to 1.5 and another note. A row makes one clip for each entry, numbered from 1, and 12
        // semitones up double 440 to 880 hertz.
        Write("sounds/effects/things.xml", """
            <Sounds>
              <Sound name="Beep" loudness="-20" step="0.5"><Play instrument="pipe" notes="A4 - . A4"/></Sound>
              <Sound name="Ping" row="0, 12"><Play notes="A4"><Tone decay="0.3"/></Play></Sound>
            </Sounds>
            """);
        Assert.Equal("", Mistakes(Build()));

        var beep = Heard("Beep");
        Assert.Equal(2, beep.Length / (float)Mixer.Rate, 0.02f);
        // Just the first second is measured, because the rest after it would spoil the count of
        // waves.
        Assert.Equal(440, Pitch(beep[..Mixer.Rate]), 2f);
        Assert.Equal(0, beep[(int)(1.2f * Mixer.Rate)], 0.001f);
        Assert.Equal(0.14f, beep.Max(), 0.02f);   // a tone at -20 LUFS on both sides

        Assert.Equal(440, Pitch(Heard("Ping1")), 3f);
        Assert.Equal(880, Pitch(Heard("Ping2")), 6f);
    }

    [Fact]
    public void A_tune_follows_its_chords_and_runs_into_its_beginning()
    {
        Write("sounds/instruments.xml", Instruments);
        // At 120 beats a minute a bar of four lasts two seconds, so 3 + 1 bars make 8 seconds. The
        // second part borrows the line of the first and plays it over its own chord.
        Write("sounds/tunes/Song.xml", """
            <Tune tempo="120">
              <Player name="bass" instrument="pipe" lowest="C3"/>
              <Part name="a" chords="Am | F/A | Dm G"><Play by="bass"> 1 - - - 5 - - - </Play></Part>
              <Part like="a" chords="Em"/>
            </Tune>
            """);
        Assert.Equal("", Mistakes(Build()));

        var song = Heard("Song");
        Assert.Equal(8 * Mixer.Rate, song.Length, 2f);
        // Each half bar lasts one second and holds one note. The outer tenths are cut off, as
        // notes change there.
        var heard = Enumerable.Range(0, 8).Select(half => Pitch(song[((int)((half + 0.1f) * Mixer.Rate))..((int)((half + 0.9f) * Mixer.Rate))]));
        // "1" is the bass of the chord and "5" its fifth, each put into the octave that begins at
        // C3 = 130.8. So F/A gives A and C, and in the third bar the chord changes midway: D of
        // Dm, then D as the fifth of G.
        float[] expected = [220, 164.8f, 220, 130.8f, 146.8f, 146.8f, 164.8f, 246.9f];   // A E, A C, D D, E B
        Assert.All(heard.Zip(expected), pair => Assert.Equal(pair.Second, pair.First, 1.5f));
        // A looped tune goes from its last sample to its first, so the two must nearly meet.
        Assert.True(Math.Abs(song[0] - song[^1]) < 0.03f, "the seam clicks");
    }

    [Fact]
    public void Two_who_play_the_same_are_heard_apart()
    {
        Write("sounds/instruments.xml", "<Instruments><Instrument name='string'><Pluck decay='0.4'/></Instrument></Instruments>");
        Write("sounds/tunes/Song.xml", """
            <Tune tempo="120">
              <Player name="both" instrument="string" apart="1"/>
              <Part chords="C"><Play by="both"> C4 E4 G4 C5 C4 E4 G4 C5 </Play></Part>
            </Tune>
            """);
        Assert.Equal("", Mistakes(Build()));

        var (left, right) = (Heard("Song"), Heard("Song", channel: 1));
        // Compares the channels: equal ones give 1, and unrelated ones come near 0.
        var shared = left.Zip(right, static (one, other) => one * other).Sum() / left.Sum(static sample => sample * sample);
        Assert.InRange(shared, -0.5f, 0.5f);
    }

    /// <summary>One channel, as the mixer gives it.</summary>
    static float[] Heard(string name, int channel = 0)
    {
        var source = new SceneObject("Radio").Add<AudioSource>();
        source.Clip = Assets.Load<AudioClip>(name);
        source.Play();
        // Length is in seconds and the mixer puts left and right in turn, hence twice the samples.
        // The whole clip is mixed at once, so it has rung out before the next call listens.
        var output = new float[(int)(source.Clip!.Length * Mixer.Rate) * 2];
        Mixer.Current.Mix(output);
        return [.. Enumerable.Range(0, output.Length / 2).Select(i => output[i * 2 + channel])];
    }

    /// <summary>In hertz, by counting how often the wave rises through zero.</summary>
    static float Pitch(float[] samples)
    {
        var rises = Enumerable.Range(1, samples.Length - 1).Where(i => samples[i - 1] < 0 && samples[i] >= 0).ToList();
        // Between n rises lie n - 1 waves: three rises, each 100 samples apart, give 2 × Rate /
        // 200, that is Rate / 100. The samples need at least two rises.
        return (rises.Count - 1) * (float)Mixer.Rate / (rises[^1] - rises[0]);
    }

    [Theory]
    [InlineData("<Play instrument='pip'/>", "sounds/instruments.xml has no instrument \"pip\". Did you mean \"pipe\"?")]
    [InlineData("<Play instrument='pipe' notes='H4'/>", "\"H4\" is no note. Write C5, F#4 or Bb3, x for a beat, \".\" for silence and \"-\" to hold.")]
    [InlineData("<Play instrument='pipe' notes='. -'/>", "\"-\" goes on with a note, but there is none before it.")]
    [InlineData("<Play instrument='pipe' notes='[C4'/>", "A \"[\" needs notes and a \"]\" in the same line.")]
    [InlineData("<Play><Tome/></Play>", "There is no layer \"Tome\". Use Tone, Noise, Drops, Pluck.")]
    public void Mistakes_in_sounds_stop_the_build(string player, string message)
    {
        Write("sounds/instruments.xml", Instruments);
        Write("sounds/effects/bad.xml", $"<Sounds><Sound name='Bad'>\n{player}</Sound></Sounds>");
        Assert.Equal($"sounds/effects/bad.xml(2): {message}", Mistakes(Build()));
    }

    [Theory]
    [InlineData("<Part chords='C | H'/>", "\"H\" is no chord. Write a root, a kind and perhaps a bass, such as F, Dm7 or C/E.")]
    [InlineData("<Part chords='C |'/>", "Every bar of a part needs a chord: chords=\"F | Dm7 G7 | C\".")]
    [InlineData("<Part chords='C'><Play by='flute'/></Part>", "There is no player \"flute\". Did you mean \"lute\"?")]
    [InlineData("<Part chords='C'><Play by='lute'>C4 D4 | </Play></Part>", "This bar has 2 steps and not 8.")]
    [InlineData("<Part chords='C | C | C'><Play by='lute'>* - - - - - - - | * - - - - - - - </Play></Part>", "This line of 2 bars does not fit into the 3 bars of its part.")]
    [InlineData("<Part like='b'/>", "No part before this one is named \"b\".")]
    public void Mistakes_in_tunes_stop_the_build(string part, string message)
    {
        Write("sounds/instruments.xml", Instruments);
        Write("sounds/tunes/Bad.xml", $"<Tune tempo='100'><Player name='lute' instrument='pipe'/>\n{part}</Tune>");
        Assert.Equal($"sounds/tunes/Bad.xml(2): {message}", Mistakes(Build()));
    }

    [Fact]
    public void A_bank_plays_what_its_file_says()
    {
        Write("sounds/instruments.xml", Instruments);
        Write("sounds/effects/things.xml", "<Sounds><Sound name='Beep' row='0, 2'><Play instrument='pipe' notes='C5'/></Sound><Sound name='Hum'><Play instrument='pipe' notes='C3 - - -'/></Sound></Sounds>");
        // Beep1 and Beep2 are the clips that the row of Beep makes. The bank takes its name from
        // its file.
        Write("sounds/banks/Test.xml", "<Bank><Event name='Any' clips='Beep1, Beep2'/><Event name='Hum' loop='true' bus='Music'/></Bank>");
        Assert.Equal("", Mistakes(Build()));
        var banks = Assets.LoadLabel<SoundBank>("SoundEngineBankAsset");
        // Loading takes frames; Result is read only after them.
        Step(2);
        var engine = SoundEngine.Current;
        engine.Load(Assert.Single(banks.Result!));
        Assert.Equal(("Test", true, true), (banks.Result![0].Name, engine.Knows("Any"), engine.Length("Hum") > 0.4f));
        Assert.NotEqual(0u, engine.Post("Any", new SceneObject("Piece")));

        // Writes over the good bank. A clip that no recipe makes must stop the build by its name.
        Write("sounds/banks/Test.xml", "<Bank>\n<Event name='Any' clips='Boop'/><Event name='Beeb1'/></Bank>");
        Assert.Contains("Boop", Mistakes(Build()));
    }
}
