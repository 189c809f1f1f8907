namespace Vantor;

/// <summary>Letter that invites the player to an auction for items of a Big 5 collection. It arrives closed, and the player opens it.</summary>
public partial class CityAuctionInvitationView : Component
{
    const string InvitationTextKey = "invite_{0}", StateParameter = "state", ShownEvent = "show", OpenedEvent = "open";

    public AnimationMultiEventListener animationEventListener = null!;
    public SceneObject buttonToOpen = null!;
    public Text inviteDescription = null!, collectionName = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public TimerUI timerInvite = null!;

    /// <summary>
    /// Animator of the letter. Its integer parameter "state" is 0 while the letter is hidden, 1 when it arrives closed, and 2 when it is opened.
    /// </summary>
    public Animator inviteAnimation = null!;

    /// <summary>The content of the letter. It reacts to taps only when the letter is open.</summary>
    public CanvasGroup letterContent = null!;
    public PlayAudioData showLetterAudioData = null!, openLetterAudioData = null!;

    GameplayPinData? pinData;

    static PlayerGameplayData Gameplay => GameData.Player.playerGameplayData;

    void BindAnimation()
    {
        animationEventListener.SetCallback(ShownEvent, () => buttonToOpen.SetActive(true));
        animationEventListener.SetCallback(OpenedEvent, () =>
        {
            letterContent.IsInteractable = true;
            if (Gameplay.GetAuctionInviteEndDate() is { } end)
                timerInvite.SetTimer(end, Close);
        });
    }

    public void Fill()
    {
        HideLetter();
        // closes the page if the invitation has expired while the page waited in the queue
        pinData = Gameplay.HasAuctionInvite(GameTimeController.GetServerCurrentTime()) && Gameplay.GetAuctionInvitePinId() is { } id
            ? GameData.MapPinSettings.GetGameplayPinDataById(id) : null;
        if (pinData is null)
        {
            Close();
            return;
        }

        inviteDescription.Content = StringTables.Get(TextTables.CollectionLore, string.Format(InvitationTextKey, pinData.trackingId));
        collectionName.Content = HelperCore.GetLocalizedCollection(pinData.trackingId);
        CollectionItemRowFactory.FillItemViews(itemsIcons, GameData.CollectionSettings.GetCollectionDataById(pinData.trackingId));
        Send(new TriggerAudio(showLetterAudioData));
        inviteAnimation.SetInt(StateParameter, 1);
    }

    public void OpenAnimation()
    {
        buttonToOpen.SetActive(false);
        CityAuctionInvitationSystem.MarkInvitationRead();
        Send(new TriggerAudio(showLetterAudioData));
        Send(new TriggerAudio(openLetterAudioData));
        inviteAnimation.SetInt(StateParameter, 2);
    }

    public void GoToPin() => ClosePage(() => HelperCore.GoToMapPin(pinData?.id, skipsAnimation: true, enterPin: true)).Forget();

    public void Close() => ClosePage(HelperCity.GoToCityPage).Forget();

    async Task ClosePage(Action next)
    {
        HideLetter();
        await Wait.NextFrame();
        next();
    }

    void HideLetter()
    {
        inviteAnimation.SetInt(StateParameter, 0);
        buttonToOpen.SetActive(false);
        letterContent.IsInteractable = false;
    }
}
