namespace Vantor.UI;

/// <summary>The connection to the game server is lost for good: the player begins anew or asks for help.</summary>
public class UINetworkError : Component
{
    const string ERROR_FORMAT = "Error Code: {0} \nError: {1}";

    /// <summary>Some causes are whole web pages.</summary>
    const int longestMessage = 2000;

    public BaseTransition popup = null!;

    /// <summary>The cause as the server or the game named it; the player can copy it.</summary>
    public Text? txtError;

    /// <summary>What has happened, and what the player can do about it, in his own words.</summary>
    public Text? titleText, causeText;
    public Image? emblem;

    public UserSupport userSupport = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => Listen(listeners);

    protected override void OnDisabled() => listeners.RemoveAll();

    protected virtual void Listen(Listeners listeners) => listeners.Add<TriggerPlayerDisconnected>(ShowError);

    void ShowError(TriggerPlayerDisconnected error)
    {
        var (cause, icon) = (StorageTrouble)error.errorCode switch
        {
            StorageTrouble.DiskFull => ("disk_full", "inventory"),
            StorageTrouble.NoAccess => ("no_access", "lock"),
            StorageTrouble.Damaged => ("damaged", "warning"),
            StorageTrouble.InUse => ("in_use", "lock"),
            StorageTrouble.OpenTwice => ("folder_in_use", "app"),
            // it was reached, and answered
            _ when error.errorCode is >= 400 and <= 500 => ("muddled", "warning"),
            _ => ("disconnected", "cloud_off"),
        };
        emblem?.Picture = Icons.Get(icon);
        titleText?.Localized(new(Texts.StartUp, cause + "_title"));
        causeText?.Localized(new(Texts.StartUp, cause + "_text"));
        var message = string.Format(ERROR_FORMAT, error.errorCode, error.errorMessage);
        message = message[..Math.Min(message.Length, longestMessage)];
        VtrLogger.LogException(message);
        txtError?.Content = message;
        Open();
    }

    /// <summary>Shows the popup in place of others of its kind: the newest trouble is the one to solve.</summary>
    protected void Open()
    {
        CloseAll(but: this);
        Object.SetAsLastSibling();
        popup.DoTween(true);
    }

    public static void CloseAll(UINetworkError? but = null)
    {
        foreach (var message in World.Current.Scenes.FindAll<UINetworkError>())
            if (message != but)
                message.popup.DoTween(false);
    }

    /// <summary>Begins the game anew.</summary>
    public virtual void DoGameReset()
    {
        CloseAll();
        // a server that hangs would fail again
        World.Scenes.Find<LocalServer>()?.ReplaceUnlessItAnswers().Forget();
        HelperCore.ResetGame();
    }

    public void CopyToClipboard() => World.Clipboard = txtError?.Content ?? "";

    public void GoToEmailSupport() => userSupport.GoToEmailSupport(txtError?.Content ?? "");
}
