using SDL;

namespace Engine.Platform;

/// <summary>Opens web pages and mails in the player's own browser and mail program.</summary>
public sealed class UrlOpener
{
    /// <summary>The function that opens an address with the operating system, after the address was checked. It returns false if the system can't open the
    /// address.</summary>
    public Func<string, bool> SystemUrlHandler { get; set; } = OpenWithSystem;

    /// <summary>Opens a web page (https only) or starts a mail. Refuses all other addresses and returns false.</summary>
    public bool OpenUrl(string address)
    {
        if (!IsWebPageOrMail(address))
        {
            Log.Error($"This is no address to open: {address}");
            return false;
        }

        return SystemUrlHandler(address);
    }

    static bool IsWebPageOrMail(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri))
            return false;
        return uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeMailto;
    }

    static bool OpenWithSystem(string address)
    {
        if (SDL3.SDL_OpenURL(address))
            return true;
        Log.Error($"The system can't open {address}: {SDL3.SDL_GetError()}");
        return false;
    }
}
