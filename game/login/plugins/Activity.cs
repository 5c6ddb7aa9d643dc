/// <summary>What lies outside the game and is called by the names of its methods: the publisher's accounts, sign-in, payment.</summary>
/// <remarks>It answers by calling a method of <see cref="VovedizadaSDK"/> or <see cref="GooglePlaySDK"/> by name, in a later frame.</remarks>
public abstract class Activity
{
    static Activity() => World.Renewed += static () => Current = new LocalActivity();

    public static Activity Current { get; set; } = new LocalActivity();

    public void Call(string method, params string[] arguments)
    {
        VXDebug.Log("apiName" + method);
        OnCall(method, arguments);
    }

    /// <summary>Whom servers take this computer for. Who enters without an account has the garden that belongs to it.</summary>
    public virtual string DeviceId => Device.UniqueId;

    protected abstract void OnCall(string method, string[] arguments);
}
