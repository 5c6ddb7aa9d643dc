/// <summary>The game's side of Google's plug-in: sign-in and payment. The plug-in finds it by its object's name.</summary>
public sealed class GooglePlaySDK : Singleton<GooglePlaySDK>
{
    Action<string>? mPurchaseCallback, mPurchaseCallbackFail, mConsumeCallback, loginCallBack;

    protected override void OnInit()
    {
        Object.Name = nameof(GooglePlaySDK);
        Activity.Current.Call("registerMessageReceiver", Object.Name);
    }

    public void Init(string publicKey, string clientId, Action<string> purchase, Action<string> purchaseFail, Action<string> consume)
    {
        (mPurchaseCallback, mPurchaseCallbackFail, mConsumeCallback) = (purchase, purchaseFail, consume);
        Activity.Current.Call("init", publicKey, clientId);
    }

    public void Login(Action<string> callback)
    {
        loginCallBack = callback;
        Activity.Current.Call("Login");
    }

    public void pay(string sku, string exa) => Activity.Current.Call("pay", sku, exa);
    public void queryInventory() => Activity.Current.Call("queryInventory");
    public void BillingConsume(string token) => Activity.Current.Call("handlePurchase", token);

    /// <param name="purchase">Holds the token of the purchase: the log gets its length.</param>
    public void consume(string purchase)
    {
        VXDebug.Log($"----------消耗商品==>{purchase.Length}-------------");
        Activity.Current.Call("consume", purchase);
    }

    public void onDestory() => Activity.Current.Call("unRegisterMessageReceiver", Object.Name);

    // What follows is called by the plug-in, with the names that it knows.

    public void LoginSuccess(string account)
    {
        if (account != "") loginCallBack?.Invoke(account);
    }

    public void LoginFailed(string reason) => loginCallBack?.Invoke("");
    public void purchaseback(string purchase) => mPurchaseCallback?.Invoke(purchase);
    public void purchasebackFail(string reason) => mPurchaseCallbackFail?.Invoke(reason);
    public void consumeback(string purchase) => mConsumeCallback?.Invoke(purchase);
}

/// <summary>Payments through Google. What the answers hold proves a purchase, so the log gets their length only.</summary>
public static class GooglePayPlugin
{
    static Action<string?>? callback;

    static GooglePayPlugin() => World.Renewed += static () => callback = null;

    public static void Init(string clientId, string publicKey) =>
        GooglePlaySDK.Instance.Init(publicKey, clientId, onPurchaseSuccess, onPurchaseFail, onConsumeCallback);

    /// <param name="cb">Gets the open orders, for the server to check; null when the payment failed.</param>
    public static void Pay(string pid, Action<string?> cb)
    {
        callback = cb;
        GooglePlaySDK.Instance.pay(pid, "");
    }

    static void onPurchaseSuccess(string result)
    {
        VXDebug.Log("谷歌支付未结单的订单数据：" + result.Length);
        if (result == "") VXDebug.LogWarning("订单数据为空！！无法进行游戏服务器的订单验证！！");
        else Answer(result);
    }

    static void onPurchaseFail(string result)
    {
        VXDebug.LogWarning("交易失败————————————————：" + result);
        Answer(null);
    }

    static void onConsumeCallback(string result) => VXDebug.LogWarning("消耗订单————————————————：" + result.Length);

    static void Answer(string? result)
    {
        var asked = callback;
        callback = null;
        asked?.Invoke(result);
    }
}
