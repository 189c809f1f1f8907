namespace Vantor;

/// <summary>Controls the manager that the player can hire for a building: shows the offer and the remaining time, and ends the manager's work.</summary>
public sealed class ManagerController : Component
{
    const string MANAGER_FREE_OPTION_KEY = "{0}_manager_free_option_ended", MANAGER_POPUP_TRIGGER_KEY = "{0}_manager_popup_retrigger";

    public ManagerIcon managerIcon = null!;
    public PopUpManager popUpManager = null!;

    /// <summary>The timer that runs while the manager is at work.</summary>
    public TimerUI managerEffectTimer = null!;

    readonly Listeners listeners = new();
    BaseManagerConfig managerConfig = new();
    BaseManagerSaveData managerData = new();
    string buildingId = "";

    /// <summary>True if the icon shows that the manager is at work.</summary>
    bool isShownAtWork;

    /// <summary>Raised when the manager's icon has been updated. The argument is true if the manager is at work.</summary>
    public event Action<bool>? OnVisualUpdate;

    /// <summary>Raised when the server has changed the manager's data. The waiting times in the building may then have changed, too.</summary>
    public event Action? OnBoughtResponse;

    /// <summary>Raised when the popup with the manager's offer may open by itself.
    /// The page calls <see cref="TriggerManagerPopUp"/> if the manager would be useful now.</summary>
    public event Action? OnCheckManagerPopUpTrigger;

    /// <summary>True if the player meets the requirements for this manager.</summary>
    public bool ManagerUnlocked { get; private set; }

    /// <summary>True if the icon for hiring a manager may be shown. The icon of a manager who is already at work is shown in any case.</summary>
    public bool IsOfferVisible
    {
        get;
        set
        {
            field = value;
            UpdateIconVisibility();
        }
    } = true;

    /// <summary>The manager's current discount on prices and waiting times.</summary>
    public ManagerDiscount CurrentDiscount => managerData.GetGrantedDiscount(managerConfig);

    /// <summary>Sets the time before which the manager's popup doesn't open by itself.</summary>
    public static void PostponePopup(string buildingId, DateTime until) =>
        PlayerPrefs.SetObject(TextFormat.FillPlaceholders(MANAGER_POPUP_TRIGGER_KEY, buildingId), until);

    string FreeOfferKey => TextFormat.FillPlaceholders(MANAGER_FREE_OPTION_KEY, buildingId);

    string NextPopupKey => TextFormat.FillPlaceholders(MANAGER_POPUP_TRIGGER_KEY, buildingId);

    /// <param name="popupParent">Parent of the popup, above the page.</param>
    /// <param name="letter">The text of the manager's letter of application.</param>
    public static ManagerController AddManager(SceneObject page, SceneObject popupParent, CharacterType character, LocalizedText letter) =>
        page.AddChild("manager").FillParent().Add<ManagerController>(controller =>
        {
            controller.popUpManager = PopUpManager.Build(popupParent, character, letter);
            controller.managerIcon = ManagerIcon.AddButton(controller.Object, character, controller.OpenPopUp);
            ((WindowTransition)controller.popUpManager.transition).closingPlace = controller.managerIcon.Object;
            controller.managerEffectTimer = controller.Object.AddChild("work").Add<TimerUI>();
        });

    protected override void OnCreated() => listeners
        .Add<OnManagerBuffUpdated>(UpdateManagerData)
        .Add<OnManagerBuffBought>(static _ => HelperCore.TriggerAudio("manager_comes"))
        .Add<TriggerLevelUpFeedback>(_ => OnLevelUp().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <param name="buildingId">Name of the building in the settings that are stored on this device.</param>
    public void InitializeManager(BaseManagerConfig managerConfig, BaseManagerSaveData managerData,
        string buildingId, string iconLocalized, string popUpLocalized)
    {
        this.managerConfig = managerConfig;
        this.managerData = managerData;
        this.buildingId = buildingId;
        UpdatePopup(newDescription: popUpLocalized);
        popUpManager.OnFreeTrialDismissed = EndFreeOffer;
        ManagerUnlocked = MeetsRequirements();
        managerIcon.iconTxt.Content = iconLocalized;
        ShowManagerState();

        var isOfferDue = GameTimeController.GetServerCurrentTime() >= NextOfferTime;
        if (CanBeHired && !managerData.IsActive && isOfferDue)
            OnCheckManagerPopUpTrigger?.Invoke();
    }

    /// <summary>True if the manager is for hire in the current settings, and the player meets the requirements.</summary>
    bool CanBeHired => managerConfig.IsManagerActive && ManagerUnlocked;

    /// <summary>The time from which on the popup may open by itself again.</summary>
    DateTime NextOfferTime => PlayerPrefs.GetObject(NextPopupKey, DateTime.MinValue);

    /// <summary>True if the player has been offered this manager before.</summary>
    bool HasSeenOffer => NextOfferTime != DateTime.MinValue;

    /// <summary>True if the player can try the manager for free, which is only possible before the first hiring.</summary>
    bool IsFreeOfferAvailable
    {
        get
        {
            var wasNeverHired = managerData.hasBoughtCounter == 0;
            var hasDismissedOffer = PlayerPrefs.GetInt(FreeOfferKey) != 0;
            return managerConfig.firstTimeFreeOptionConfig.isActive && wasNeverHired && !hasDismissedOffer;
        }
    }

    bool MeetsRequirements() => GameData.PlayerStatus.CheckRequirements(managerConfig.showWhen);

    /// <summary>Updates the icon. While the manager is at work, also starts the timer that ends this work.</summary>
    void ShowManagerState()
    {
        var isAtWork = managerData.IsActive;
        isShownAtWork = isAtWork;
        UpdateIconVisibility();
        if (isAtWork)
        {
            // the icon shows the remaining time. DisableManager is called when this time has ended
            managerIcon.ChangeState(managerData.hiredOn, managerData.expirationDate, CurrentDiscount);
            managerEffectTimer.SetTimer(managerData.expirationDate, DisableManager);
        }
        else
            managerIcon.EndTimer();
        OnVisualUpdate?.Invoke(isAtWork);
    }

    /// <summary>Updates the offers in the popup to the manager's current data.</summary>
    /// <param name="newDescription">The text that says what the manager would do; null keeps the previous text.</param>
    void UpdatePopup(string? newDescription = null) => popUpManager.Init(managerConfig, managerData, newDescription, IsFreeOfferAvailable);

    /// <summary>Called when the manager's contract has ended. Shows the offer to hire the manager again.</summary>
    void DisableManager()
    {
        UpdatePopup();
        ShowManagerState();
    }

    /// <summary>Shows the manager's icon if the manager is at work, or can be hired and has been offered before.</summary>
    void UpdateIconVisibility()
    {
        var showsOffer = IsOfferVisible && CanBeHired && HasSeenOffer;
        var isShown = managerData.IsActive || showsOffer;
        if (managerIcon.iconTransition.hasEntered != isShown)
            managerIcon.iconTransition.DoTween(isShown);
    }

    /// <summary>Shows the icon with which the player can hire a manager for this building. Does nothing if the icon has been shown before.</summary>
    public void ShowIconFirstTime()
    {
        if (!ManagerUnlocked || HasSeenOffer || HelperCore.HasTutorial())
            return;

        // the popup may also open by itself from now on
        ShowIconAndPostponePopup(until: GameTimeController.GetServerCurrentTime());
    }

    /// <summary>Shows the icon as long as the manager can be hired, and sets the time before which the popup doesn't open by itself.</summary>
    void ShowIconAndPostponePopup(DateTime until)
    {
        // as soon as there is such a time, HasSeenOffer is true, which the icon requires
        PostponePopup(buildingId, until);
        UpdateIconVisibility();
    }

    /// <summary>Opens the manager's popup although the player hasn't tapped anything.
    /// Does nothing during a tutorial, or if the manager is already at work.</summary>
    public void TriggerManagerPopUp()
    {
        if (managerData.IsActive || HelperCore.HasTutorial())
            return;

        AutoOpenedPopupTapBlocker.BlockTapsBrieflyAndGetLastTapPosition().Forget();
        OpenPopUp();
    }

    void OpenPopUp()
    {
        var nextOfferTime = GameTimeController.GetServerCurrentTime().AddMinutes(managerConfig.automaticPopupShowAgainCooldownInMinutes);
        ShowIconAndPostponePopup(until: nextOfferTime);
        popUpManager.TogglePopUp(enable: true);
    }

    /// <summary>Called when the player has closed the popup without taking the free offer. Some settings end the offer then.</summary>
    void EndFreeOffer()
    {
        if (!managerConfig.firstTimeFreeOptionConfig.isFreeOnlyOnFirstTimeSeen)
            return;

        PlayerPrefs.SetInt(FreeOfferKey, -1);
        UpdatePopup();
    }

    /// <summary>Called when the server has changed the data of a manager, for example because the player has hired the manager.</summary>
    void UpdateManagerData(OnManagerBuffUpdated updated)
    {
        var isThisManager = updated.baseManagerSaveData.id == managerData.id;
        if (!isThisManager)
            return;

        managerData = updated.baseManagerSaveData;
        UpdatePopup();
        ClosePopupOfHiredManager();

        var wasAtWork = isShownAtWork;
        ShowManagerState();
        if (isShownAtWork && !wasAtWork)
            managerIcon.CelebrateArrival();

        // the building's page updates its waiting times
        OnBoughtResponse?.Invoke();
    }

    /// <summary>Closes the popup if the manager is at work. The popup is still open if the response to the hiring was lost.</summary>
    void ClosePopupOfHiredManager()
    {
        // a purchase for money closes the popup itself
        var isPurchaseRunning = popUpManager.buffIAPButton.IsBuying;
        if (managerData.IsActive && !isPurchaseRunning)
            popUpManager.TogglePopUp(enable: false);
    }

    /// <summary>Unlocks the manager if the player's new level is high enough.</summary>
    async Task OnLevelUp()
    {
        // waits for the next frame, because the player's new level is applied right after this event
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || ManagerUnlocked || !MeetsRequirements())
            return;

        ManagerUnlocked = true;
        UpdateIconVisibility();
    }
}
