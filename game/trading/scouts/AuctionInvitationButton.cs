namespace Vantor.Scout;

/// <summary>
/// The button that leads to an auction to which the player has been invited. It shows the remaining time, and the statue of the collection whose items the
/// auction contains.
/// </summary>
public sealed class AuctionInvitationButton : Component
{
    public SceneObject button = null!;
    public Image collectionImage = null!;
    public TimerUI currentTimer = null!;

    readonly Listeners listeners = new();

    /// <summary>The map pin of the auction to which the player was last invited.</summary>
    GameplayPinData? currentPin;
    AddressableAsset<Picture>? loadedIcon;

    static PlayerGameplayData Gameplay => GameData.Player.playerGameplayData;

    public static void Build(SceneObject column) => column.Add<AuctionInvitationButton>(invitation =>
    {
        var button = column.AddScreenEdgeButton("star", new(TextTables.Map, "invited"), invitation.GoToPin).Object;
        invitation.button = button;
        invitation.collectionImage = button.GetInBranch<Image>(withInactive: true)!;

        // shows the remaining time in place of the button's text
        invitation.currentTimer = button.AddTimerInPlaceOfName();
    });

    // updates the button whenever the player's data changes, because an invitation can arrive while the player is in the city
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => SetButton());

    protected override void OnEnabled() => SetButton();

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        ReleaseIcon();
    }

    public void SetButton() => UpdateButton();

    /// <summary>Shows the button if the player is invited to an auction, otherwise hides it.</summary>
    void UpdateButton()
    {
        var invitation = Gameplay.GetAuctionInvite();
        if (invitation is null || !invitation.HasAuctionInvite(GameTimeController.GetServerCurrentTime()))
        {
            HideButton();
            return;
        }

        // the picture shows to which auction the player is invited
        button.SetActive(true);
        var isOtherAuction = currentPin?.id != invitation.pinConfigId;
        if (isOtherAuction || loadedIcon is null)
        {
            currentPin = GameData.MapPinSettings.GetGameplayPinDataById(invitation.pinConfigId);
            LoadIcon().Forget();
        }

        // checks the invitation again when it ends
        currentTimer.SetTimer(invitation.endDateTime, callback: UpdateButton);
    }

    void HideButton()
    {
        button.SetActive(false);
        currentTimer.StopTimer();
        ReleaseIcon();
    }

    /// <summary>Loads the picture of the statue for the collection whose items the auction contains.</summary>
    async Task LoadIcon()
    {
        ReleaseIcon();
        if (currentPin is not { } pin)
            return;

        // BIG_5 shows each statue in its own colours, instead of in gold
        var icon = await HelperCity.LoadStatueIcon(pin.trackingId, collectionImage, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false);

        // checks what has changed while the picture was loaded
        var isForOtherAuction = pin != currentPin;
        var isAlreadyLoaded = loadedIcon is not null;
        if (IsDestroyed || isForOtherAuction || isAlreadyLoaded)
            icon.Release();
        else
            loadedIcon = icon;
    }

    public void ReleaseIcon()
    {
        loadedIcon?.Release();
        loadedIcon = null;
    }

    public void GoToPin()
    {
        if (currentPin is { } pin)
            HelperCore.GoToMapPin(pin.id, skipsAnimation: true, enterPin: true);
    }
}
