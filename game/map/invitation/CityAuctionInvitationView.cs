namespace Vantor;

/// <summary>A letter that invites to pieces of a great collection: it arrives closed, and the player opens it.</summary>
public partial class CityAuctionInvitationView : Component
{
    const string InviteText = "invite_{0}", State = "state", Shown = "show", Opened = "open";

    public AnimationMultiEventListener animationEventListener = null!;
    public SceneObject buttonToOpen = null!;
    public Text inviteDescription = null!, collectionName = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public TimerUI timerInvite = null!;

    /// <summary>By its number "state": closed, letter shown, letter opened.</summary>
    public Animator inviteAnimation = null!;

    /// <summary>Takes input only once the letter is open.</summary>
    public CanvasGroup letterContent = null!;
    public PlayAudioData showLetterAudioData = null!, openLetterAudioData = null!;

    GameplayPinData? pinData;

    static PlayerGameplayData Gameplay => Containers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;

    void BindAnimation()
    {
        animationEventListener.SetCallback(Shown, () => buttonToOpen.SetActive(true));
        animationEventListener.SetCallback(Opened, () =>
        {
            letterContent.Interactable = true;
            if (Gameplay.GetAuctionInviteEndDate() is { } end)
                timerInvite.SetTimer(end, Close);
        });
    }

    public void Fill()
    {
        Reset();
        // it may have waited until nobody is invited any more
        pinData = Gameplay.HasAuctionInvite(GameTimeController.GetServerCurrentTime()) && Gameplay.GetAuctionInvitePinId() is { } id ? Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(id) : null;
        if (pinData is null)
        {
            Close();
            return;
        }
        inviteDescription.Content = StringTables.Get(Texts.CollectionLore, string.Format(InviteText, pinData.trackingId));
        collectionName.Content = HelperCore.GetLocalizedCollection(pinData.trackingId);
        GreatCollectionCells.Fill(itemsIcons, Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pinData.trackingId));
        Send(new TriggerAudio(showLetterAudioData));
        inviteAnimation.SetInt(State, 1);
    }

    public void OpenAnimation()
    {
        buttonToOpen.SetActive(false);
        CityAuctionInvitationSystem.MarkRead();
        Send(new TriggerAudio(showLetterAudioData));
        Send(new TriggerAudio(openLetterAudioData));
        inviteAnimation.SetInt(State, 2);
    }

    public void GoToPin() => Leave(() => HelperCore.GoToGameplayPin(null, pinData?.id, immediate: true, enterPin: true)).Forget();

    public void Close() => Leave(HelperCity.GoToCityPage).Forget();

    async Task Leave(Action next)
    {
        Reset();
        await Wait.NextFrame();
        next();
    }

    void Reset()
    {
        inviteAnimation.SetInt(State, 0);
        buttonToOpen.SetActive(false);
        letterContent.Interactable = false;
    }
}
