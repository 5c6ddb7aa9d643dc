namespace Vxf;

/// <summary>Through whom a player can log in.</summary>
public enum NetworkPlatform { None, Wechat, QQ, WTLogin, Guest = 5, AutoLogin }
