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
    GameplayPinData? currentPin;
    AddressableAsset<Picture>? loadedIcon;

    static PlayerGameplayData Gameplay => GameData.Player.playerGameplayData;

    public static void Build(SceneObject column)
    {
        AuctionInvitationButton component = null!;
        var button = column.AddScreenEdgeButton("star", new(TextTables.Map, "invited"), () => component.GoToPin());

        // shows the remaining time in place of the button's text
        var timer = button.Object.Add<TimerUI>(view => view.timerText = button.Object.GetInBranch<Text>(withInactive: true));
        component = column.Add<AuctionInvitationButton>(view =>
            (view.button, view.collectionImage, view.currentTimer) = (button.Object, button.Object.GetInBranch<Image>(withInactive: true)!, timer));
    }

    // updates the button whenever the player's data changes, because an invitation can arrive while the player is in the city
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => SetButton());

    protected override void OnEnabled() => SetButton();

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        ReleaseIcon();
    }

    public void SetButton()
    {
        var invite = Gameplay.GetAuctionInvite();
        var isShown = invite?.HasAuctionInvite(GameTimeController.GetServerCurrentTime()) == true;
        button.SetActive(isShown);
        if (!isShown)
        {
            currentTimer.StopTimer();
            ReleaseIcon();
            return;
        }

        // loads the statue's icon only if none is loaded yet, or if the invitation is for another auction
        if (loadedIcon is null || currentPin?.id != invite!.pinConfigId)
        {
            currentPin = GameData.MapPinSettings.GetGameplayPinDataById(invite!.pinConfigId);
            LoadIcon().Forget();
        }

        currentTimer.SetTimer(invite.endDateTime, SetButton);
    }

    async Task LoadIcon()
    {
        ReleaseIcon();
        if (currentPin is not { } pin)
            return;

        var icon = await HelperCity.LoadStatueIcon(pin.trackingId, collectionImage, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false);
        if (IsDestroyed || pin != currentPin || loadedIcon is not null)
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
