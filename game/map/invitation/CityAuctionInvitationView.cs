namespace Vantor;

/// <summary>Letter that invites the player to an auction for items of a Big 5 collection. It arrives closed, and the player opens it.</summary>
public partial class CityAuctionInvitationView : Component
{
    const string ShownEvent = "show", OpenedEvent = "open";

    /// <summary>The parameter of <see cref="inviteAnimation"/> that decides how the letter is shown, and its values.</summary>
    const string StateParameter = "state";
    const int HiddenState = 0, ClosedState = 1, OpenState = 2;

    public AnimationMultiEventListener animationEventListener = null!;
    public SceneObject buttonToOpen = null!;
    public Text inviteDescription = null!, collectionName = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public TimerUI timerInvite = null!;

    public Animator inviteAnimation = null!;

    /// <summary>The content of the letter. It reacts to taps only when the letter is open.</summary>
    public CanvasGroup letterContent = null!;
    public PlayAudioData showLetterAudioData = new() { audioClip = AudioList.MAP_LETTER, audioType = AudioType.SFX };
    public PlayAudioData openLetterAudioData = new() { audioClip = AudioList.UNLOCK_NEW_COLLECTION, audioType = AudioType.SFX };

    /// <summary>Shows and hides the whole page.</summary>
    BaseTransition fade = null!;

    GameplayPinData? pinData;

    static PlayerGameplayData Gameplay => GameData.Player.playerGameplayData;

    /// <summary>Lets the button appear when the closed letter has arrived, and lets the letter react to taps when it is open.</summary>
    void BindAnimation()
    {
        animationEventListener.SetCallback(ShownEvent, () => buttonToOpen.SetActive(true));
        animationEventListener.SetCallback(OpenedEvent, ActivateLetter);
    }

    /// <summary>Lets the open letter react to taps, and starts the countdown to the end of the invitation.</summary>
    void ActivateLetter()
    {
        letterContent.IsInteractable = true;
        if (Gameplay.GetAuctionInviteEndDate() is { } end)
            timerInvite.SetTimer(end, Close);
    }

    /// <summary>Fills the letter, and starts the animation in which it arrives.</summary>
    public void Fill()
    {
        HideLetter();
        pinData = FindInvitationPin();

        // the invitation may have expired while the page waited in the queue
        if (pinData is null)
        {
            Close();
            return;
        }

        var collectionId = pinData.trackingId;
        inviteDescription.Content = StringTables.Get(TextTables.CollectionLore, $"invite_{collectionId}");
        collectionName.Content = HelperCore.GetLocalizedCollection(collectionId);
        CollectionItemRowFactory.FillItemViews(itemsIcons, GameData.CollectionSettings.GetCollectionDataById(collectionId));

        // the closed letter arrives, and waits until the player opens it
        Send(new TriggerAudio(showLetterAudioData));
        inviteAnimation.SetInt(StateParameter, ClosedState);
    }

    /// <summary>Returns the map pin to which the player is invited, or null if there is no valid invitation.</summary>
    static GameplayPinData? FindInvitationPin()
    {
        if (!Gameplay.HasAuctionInvite(GameTimeController.GetServerCurrentTime()))
            return null;

        var pinId = Gameplay.GetAuctionInvitePinId();
        return pinId is null ? null : GameData.MapPinSettings.GetGameplayPinDataById(pinId);
    }

    /// <summary>Lets the paper come out of the envelope. The invitation then counts as read.</summary>
    public void OpenLetter() => OpenAnimation();

    public void OpenAnimation()
    {
        buttonToOpen.SetActive(false);
        CityAuctionInvitationSystem.MarkInvitationRead();
        Send(new TriggerAudio(showLetterAudioData));
        Send(new TriggerAudio(openLetterAudioData));
        inviteAnimation.SetInt(StateParameter, OpenState);
    }

    public void GoToPin() => ClosePage(() => HelperCore.GoToMapPin(pinData?.id, skipsAnimation: true, enterPin: true)).Forget();

    public void Close() => ClosePage(HelperCity.GoToCityPage).Forget();

    /// <summary>Hides the letter, and opens the next page one frame later.</summary>
    async Task ClosePage(Action openNextPage)
    {
        // begins to fade the page out before the animator removes the letter
        fade.Hide();
        HideLetter();
        await Wait.NextFrame();
        openNextPage();
    }

    void HideLetter()
    {
        inviteAnimation.SetInt(StateParameter, HiddenState);
        buttonToOpen.SetActive(false);
        letterContent.IsInteractable = false;
    }
}
