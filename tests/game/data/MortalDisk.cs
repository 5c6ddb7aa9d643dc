namespace Tests.Game.Data;

/// <summary>A disk that stops in the middle of its work, as when the program is killed or the machine loses power: nothing reaches it any more.</summary>
sealed class MortalDisk(int steps) : Disk
{
    int left = steps;

    public bool IsDead => left < 0;

    /// <summary>At once: thousands of deaths have no time for threads.</summary>
    public override Task Start(Action work)
    {
        try
        {
            work();
            return Task.CompletedTask;
        }
        catch (IOException dead)
        {
            return Task.FromException(dead);
        }
    }

    /// <summary>The same steps as in the game: a new file is begun, filled, and takes the old one's place.</summary>
    public override void Write(string path, byte[] content)
    {
        Live();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", content[..(content.Length / 2)]);
        Live();
        File.WriteAllBytes(path + ".new", content);
        Live();
        File.Move(path + ".new", path, overwrite: true);
        Live();
    }

    public override void Delete(string path)
    {
        Live();
        File.Delete(path);
    }

    void Live()
    {
        if (--left < 0) throw new IOException("The disk is dead.");
    }
}
