namespace Vantor.UI;

/// <summary>An error message for a lost connection to the game server. The player can restart the game or contact the support.</summary>
public class UINetworkError : Component
{
    const string ERROR_FORMAT = "Error Code: {0} \nError: {1}";

    /// <summary>The maximum length of the technical error message. Some servers answer with a complete web page.</summary>
    const int maxMessageLength = 2000;

    public BaseTransition popup = null!;

    /// <summary>The technical error message, which the player can copy.</summary>
    public Text? txtError;

    /// <summary>The title, which says in a few words what has happened.</summary>
    public Text? titleText;

    /// <summary>The explanation of the error, and what the player can do.</summary>
    public Text? causeText;
    public Image? emblem;

    /// <summary>The button for a new town. It is shown if the game server can't start because its database and the backup are damaged.</summary>
    public Button? newTownButton;

    /// <summary>Asks whether the player really wants a new town.</summary>
    public BaseTransition? newTownQuestion;

    public UserSupport userSupport = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => AddErrorListener(listeners);

    protected override void OnDisabled() => listeners.RemoveAll();

    protected virtual void AddErrorListener(Listeners listeners) => listeners.Add<TriggerPlayerDisconnected>(ShowError);

    void ShowError(TriggerPlayerDisconnected error)
    {
        ExplainCause(error.errorCode);

        var message = string.Format(ERROR_FORMAT, error.errorCode, error.errorMessage);
        if (message.Length > maxMessageLength)
            message = message[..maxMessageLength];
        VtrLogger.LogException(message);
        txtError?.Content = message;

        OpenErrorPopup();
    }

    /// <summary>Shows a title, a text and an icon that match the error. If the player's town is lost, also shows the button for a new one.</summary>
    /// <param name="errorCode">The number of a <see cref="StorageError"/>, an HTTP status, or 0 if the cause is unknown.</param>
    void ExplainCause(int errorCode)
    {
        var (textKey, icon) = GetExplanation(errorCode);
        emblem?.Picture = Icons.Get(icon);
        titleText?.Localize(new(TextTables.StartUp, textKey + "_title"));
        causeText?.Localize(new(TextTables.StartUp, textKey + "_text"));

        var hasServerFailedToStart = World.Scenes.Find<LocalServer>()?.StartError is not null;
        var isTownLost = hasServerFailedToStart && errorCode == (int)StorageError.Damaged;
        newTownButton?.Object.SetActive(isTownLost);
    }

    /// <summary>Returns how the keys of the texts for an error begin, and the error's icon.</summary>
    static (string TextKey, string Icon) GetExplanation(int errorCode)
    {
        var hasServerRejectedRequest = errorCode is >= 400 and <= 500;
        return (StorageError)errorCode switch
        {
            StorageError.DiskFull => ("disk_full", "inventory"),
            StorageError.NoAccess => ("no_access", "lock"),
            StorageError.Damaged => ("damaged", "warning"),
            StorageError.InUse => ("in_use", "lock"),
            StorageError.OpenTwice => ("folder_in_use", "app"),
            _ when hasServerRejectedRequest => ("muddled", "warning"),
            _ => ("disconnected", "cloud_off"),
        };
    }

    /// <summary>Shows this popup and closes other error messages.</summary>
    protected void OpenErrorPopup()
    {
        CloseAllErrors(except: this);

        // comes to the front, but not while the player reads the help page, because an error can be reported again and again
        var isReadingHelp = World.Scenes.Find<DocumentPopup>() is { IsOpen: true };
        if (!isReadingHelp)
            Object.SetAsLastSibling();
        popup.Show();
    }

    public static void CloseAllErrors(UINetworkError? except = null)
    {
        foreach (var message in World.Current.Scenes.FindAll<UINetworkError>())
            if (message != except)
                message.popup.Hide();
    }

    /// <summary>Restarts the game.</summary>
    public virtual void DoGameReset()
    {
        CloseAllErrors();
        // restarts a game server that doesn't respond, because otherwise the game couldn't start again
        World.Scenes.Find<LocalServer>()?.RestartIfNotResponding().Forget();
        World.Routines.Start(RestartWhileMessageCloses());
    }

    /// <summary>Restarts the game while the message shrinks. The loading screen comes from the edges, and reaches the middle when the message is gone.</summary>
    static IEnumerator RestartWhileMessageCloses()
    {
        const float secondsBeforeRestart = 0.1f;
        yield return new WaitRealSeconds(secondsBeforeRestart);
        HelperCore.ResetGame();
    }

    public void OpenNewTownQuestion() => newTownQuestion?.Show();

    public void CloseNewTownQuestion() => newTownQuestion?.Hide();

    /// <summary>Restarts the game with a new town, because the old one is damaged. The server keeps the damaged files.</summary>
    public void StartNewTown()
    {
        CloseNewTownQuestion();
        World.Scenes.Find<LocalServer>()?.replacesDamagedDatabase = true;
        SignOnController.DeleteLoginStatus();
        DoGameReset();
    }

    public void CopyToClipboard() => World.Clipboard = txtError?.Content ?? "";

    public void GoToEmailSupport() => userSupport.GoToEmailSupport(txtError?.Content ?? "");
}
