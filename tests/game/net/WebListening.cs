using System.Net;

namespace Tests.Net;

static class WebListening
{
    /// <summary>Starts on a port that is free on this computer, and tells the address, with the slash at its end.</summary>
    public static string StartAnywhere(this HttpListener listener)
    {
        const int first = 38200, last = 38300;
        for (var port = first; ; port++)
        {
            var address = $"http://127.0.0.1:{port}/";
            listener.Prefixes.Clear();
            listener.Prefixes.Add(address);
            try
            {
                listener.Start();
                return address;
            }
            catch (HttpListenerException) when (port < last)
            {
                // another test has it
            }
        }
    }
}
