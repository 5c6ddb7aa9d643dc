using System.Net;

namespace Tests.Net;

static class WebListening
{
    /// <summary>A web server on a port that is free on this computer.</summary>
    /// <param name="address">With the slash at its end.</param>
    public static HttpListener Start(out string address)
    {
        const int first = 38200, last = 38300;
        for (var port = first; ; port++)
        {
            var listener = new HttpListener();   // one that could not start is of no more use
            listener.Prefixes.Add(address = $"http://127.0.0.1:{port}/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (port < last)
            {
                // another test has it
            }
        }
    }
}
