using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>The right to a data folder, which one running copy of the program has (a single instance): two would undo what the other saves.</summary>
public sealed class OneCopy : IDisposable
{
    const int HungUp = 232;   // the code of Windows for a call that was over before anybody listened, as when two copies start at once

    readonly FileStream? file;
    readonly CancellationTokenSource end = new();

    OneCopy(FileStream? file, string caller)
    {
        this.file = file;
        _ = Task.Run(() => Listen(caller));
    }

    /// <summary>Another copy was started and has given way to this one. Told in a frame.</summary>
    public event Action? StartedAgain;

    /// <summary>None while another copy has the folder; that one hears of it.</summary>
    public static OneCopy? Claim(string folder)
    {
        var caller = "Tansy" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(folder)))[..16];
        try
        {
            // The system gives the file free when the program ends, however it ends.
            return new OneCopy(new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), caller);
        }
        catch (IOException failure) when (IsHeld(failure))
        {
            Call(caller);
            return null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return new OneCopy(null, caller);   // nothing can be saved there, so there is nothing to undo
        }
    }

    public void Dispose()
    {
        end.Cancel();
        file?.Dispose();
    }

    /// <summary>Whether it fails for another program's sake: the code is 32 on Windows, 11 on Linux and 35 on macOS.</summary>
    static bool IsHeld(IOException failure) => (failure.HResult & 0xFFFF) is 32 or 11 or 35;

    static void Call(string caller)
    {
        try
        {
            using var line = new NamedPipeClientStream(".", caller, PipeDirection.Out, PipeOptions.CurrentUserOnly);
            line.Connect(TimeSpan.FromSeconds(2));
        }
        catch (Exception failure) when (failure is IOException or TimeoutException or UnauthorizedAccessException
            or InvalidOperationException)   // when it hangs up at once, as it does while it ends
        {
            Log.Warning($"The copy that runs already can't be reached: {failure.Message}");
        }
    }

    /// <summary>The call itself is the message. One line serves for all of them: a copy that calls while the last call ends is heard after it.</summary>
    async Task Listen(string caller)
    {
        try
        {
            await using var line = new NamedPipeServerStream(caller, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            while (true)
            {
                await line.WaitForConnectionAsync(end.Token);
                await line.CopyToAsync(Stream.Null, end.Token);   // until the caller hangs up: before that it checks whose line this is
                line.Disconnect();
                TellOfCall();
            }
        }
        catch (OperationCanceledException) { }
        catch (IOException failure) when ((failure.HResult & 0xFFFF) == HungUp)
        {
            TellOfCall();
            await Listen(caller);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A copy that is started later can't reach this one: {failure.Message}");
        }
    }

    void TellOfCall() => World.Current.Tasks.Add(() => StartedAgain.Tell());
}
