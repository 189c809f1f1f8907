namespace Vantor.NetworthViews;

/// <summary>The popup in which players choose their name and picture.</summary>
public partial class PopupCustomizePlayer : DeactivateCanvasView
{
    public AddressableScriptableReference<RuntimePlayerInfoScriptable> playerInfoScriptable = new();
    public AddressableScriptableReference<SettingsPlayerCustomizeScriptable> settingsPlayerCustomize = new();
    public InputFieldName namePlayer = null!;
    public Image characterImage = null!;

    public UIPage page { get; private set; } = null!;

    /// <summary>The player's picture that is shown now. It must be released.</summary>
    AddressableAsset<Picture>? character;

    PlayerInfoData Info => playerInfoScriptable.Value.Data;

    protected override void OnCreated() => EventManager.Instance.AddListener<OnPlayerInfoIsChange>(OnInfoChanged);

    protected override void OnDestroyed()
    {
        EventManager.InstanceOrNull?.RemoveListener<OnPlayerInfoIsChange>(OnInfoChanged);
        character?.Release();
    }

    void OnInfoChanged(OnPlayerInfoIsChange _) => SetInteractableCanvas(true);

    public void OnEnterPopup()
    {
        characterImage.Object.SetActive(false);
        namePlayer.ResetInput();
        UpdateAvatarImage().Forget();
    }

    public void OnExitPopup() { }

    /// <summary>Loads and shows the player's picture. The popup ignores taps meanwhile.</summary>
    public async Task UpdateAvatarImage()
    {
        SetInteractableCanvas(false);
        try
        {
            character = await HelperCore.LoadCharacter(Info.avatarIndex, characterImage, character);
        }
        finally
        {
            SetInteractableCanvas(true);
        }
    }

    /// <summary>Switches to the next or previous picture for the player's profile. The first picture follows the last one.</summary>
    public void EditCharacterIndex(bool next)
    {
        var lastIndex = settingsPlayerCustomize.Value.Data.maxAvatar - 1;
        var newIndex = next ? Info.avatarIndex + 1 : Info.avatarIndex - 1;
        if (newIndex > lastIndex)
            newIndex = 0;
        else if (newIndex < 0)
            newIndex = lastIndex;

        Info.avatarIndex = newIndex;
        UpdateAvatarImage().Forget();
    }

    public void OnEndEditName() => SetInteractableCanvas(true);

    /// <summary>Closes the popup unless the name is invalid. With an invalid name, the player can leave through the close button.</summary>
    public void CloseIfNameIsValid()
    {
        if (!namePlayer.IsInvalid)
            ClosePopup();
    }

    /// <summary>Closes the popup, and saves the changes in the background.</summary>
    public void ClosePopup()
    {
        SendProfile().Forget();
        Send(new TriggerClosePopup(true));
    }

    /// <summary>Sends the player's name and chosen picture to the server.</summary>
    async Task SendProfile()
    {
        var chosenAvatarIndex = Info.avatarIndex;

        // until then, the profile contains the old name
        await namePlayer.LastSave;

        var changedInfo = Info.Copy();
        changedInfo.avatarIndex = chosenAvatarIndex;
        await Info.UpdatePlayerInfo(changedInfo);
    }
}
