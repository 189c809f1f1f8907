namespace Vantor;

/// <summary>A piece of land in the city. The player can buy it and then place a building there.</summary>
public partial class LotView : Component, IHasTouchableParts
{
    public SettingsLotScriptable settingsLot = null!;

    /// <summary>Seconds for which the camera stays at a lot that the player has just bought, after the dust has cleared away.</summary>
    public float timeWaitEndFeedback = 1.3f;
    public PlayAudioData unlockLotSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    readonly Listeners listeners = new();

    /// <summary>Whether the lot belongs to the player whose city is shown.</summary>
    public bool unlocked { get; private set; }

    public IEnumerable<SceneObject> TouchableParts => Object.GetAllInBranch<BoxCollider>().ConvertAll(static collider => collider.Object);

    static bool IsVisiting => GameData.Player.isVisitingCity;

    /// <summary>Whether any player can ever own this lot. Some lots are only a part of the landscape.</summary>
    bool CanBeOwned => !settingsLot.Data.locked;

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(OnPageChanged).Add<OnPlayerDataChanged>(_ => UpdateForPlayer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => InitializeLot();

    public void InitializeLot()
    {
        if (!CanBeOwned)
            SetOffWorldCanvas();
        else if (!unlocked)
            SetLockedState(force: true);
    }

    /// <summary>Updates the lot when the player returns to the city's page.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        if (change.pageState != CityPages.Main || !CanBeOwned)
            return;

        if (unlocked)
            UpdateUnlockedPin();
        else
            UpdateLockedLot();
    }

    /// <summary>Updates the lot and its pin after a change of the player's level or balance, because the player may now be able to buy the lot.</summary>
    void UpdateForPlayer()
    {
        if (unlocked || !CanBeOwned)
            return;

        var isGroundOutdated = CheckRequirements() != isForSale;
        var isPinOutdated = lockedPin is { IsActiveSelf: true } && CheckCosts() != showsAffordablePin;
        if (isGroundOutdated || isPinOutdated)
            UpdateLockedLot();
    }

    // --- settings

    public string GetId() => settingsLot.Data.id;

    public GridCell GetStartCell() => settingsLot.Data.startCell;

    public GridCell GetSizeLot() => settingsLot.Data.size;

    public Vector3 GetCenterPosition() => Object.Position;

    public RequirementData[] GetRequirements() => settingsLot.Data.requirementsData;

    public CostData[] GetCosts() => settingsLot.Data.costsData;

    public RewardValueData[] GetRewards() => settingsLot.Data.rewardsData;

    public bool CheckRequirements() => GameData.PlayerStatus.CheckRequirements(GetRequirements());

    public bool CheckCosts() => GameData.Wallet.CheckCosts(GetCosts());

    /// <summary>Returns whether there is a building or a statue on the lot.</summary>
    public bool LotIsInUse() => GameData.PlayerCity.CheckLotIsInUse(GetId());

    /// <summary>Returns the number at the start of the lot's id, such as 72 for "72_lot". Returns -1 if there is none.</summary>
    public int GetNumberLot() => int.TryParse(GetId().Split('_')[0], out var number) ? number : -1;

    // --- locked and unlocked

    void UpdateLockedLot() => SetLockedState(force: false);

    /// <summary>Shows the ground and the pin of a lot that doesn't belong to the player.</summary>
    /// <param name="force">Whether to update the ground even if it shows the right state already.</param>
    void SetLockedState(bool force)
    {
        var canBeBought = CheckRequirements();
        var mustChangeGround = force || canBeBought != isForSale;
        if (mustChangeGround)
            ShowLockedGround(isForSale: canBeBought);

        HideAllNotifications();
        if (canBeBought && !IsVisiting)
            ShowLockedPin();
        UpdateRequiredLevelLabel();
    }

    /// <summary>Shows the lot either as unlocked, which means that it has been bought, or as locked.</summary>
    /// <param name="doFeedback">Whether to play the effects for a lot that the player has just bought.</param>
    public void UnlockLot(bool unlock, bool doFeedback)
    {
        if (unlock)
        {
            ShowAsUnlocked(doFeedback);
            return;
        }

        var canBeBought = CheckRequirements();
        ShowLockedGround(isForSale: canBeBought);
    }

    void ShowAsUnlocked(bool doFeedback)
    {
        unlocked = true;
        HideAllNotifications();
        if (doFeedback)
            StartRoutine(CelebratePurchase());
        else
            ShowOwnGround();
    }

    void ShowOwnGround(float secondsUntilPin = 0)
    {
        ShowGround("lot_ground");
        UpdateUnlockedPinLater(secondsUntilPin);
    }

    /// <summary>Starts the effects of buying the lot. They play until the server has answered.</summary>
    public void StartUnlockLotFeedback()
    {
        Send(new TriggerCameraFocusPosition(Object));
        Send(new TriggerAudio(unlockLotSound));
        Send(new TriggerRewardStartPosition(Object.Position));
        startEditModelFeedback.PlayFeedbacks();
    }

    /// <summary>Stops the visual effects that play while the player buys this lot. Called when the purchase has failed.</summary>
    public void CancelUnlockLotFeedback()
    {
        startEditModelFeedback.StopFeedbacks();
        ReturnToCity();
    }

    IEnumerator CelebratePurchase()
    {
        GameData.CityAnimation.BlockTaps();
        yield return BuildingFeedbackFactory.HideInDust(Object, GetSizeOfGround());
        startEditModelFeedback.StopFeedbacks();
        ShowOwnGround(secondsUntilPin: BuildingFeedbackFactory.DustClearingSeconds);
        yield return new WaitSeconds(BuildingFeedbackFactory.DustClearingSeconds);

        endEditModelFeedback.PlayFeedbacks();
        yield return new WaitSeconds(timeWaitEndFeedback);
        ReturnToCity();
    }

    void ReturnToCity() => AfterEndFeedback();

    /// <summary>Returns the player to the city. Called when the effects of a purchase have ended, or when the purchase has failed.</summary>
    protected virtual void AfterEndFeedback()
    {
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerChangePage(CityPages.Main));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.CityAnimation.AllowTaps();
    }

    // --- taps

    /// <summary>Opens the build menu for an empty lot of the player, or the page where the player can buy the lot.</summary>
    public void OnTapLot()
    {
        if (!CanBeOwned || LotIsInUse())
            return;

        var isOwned = GameData.PlayerCity.HasLotSaveData(GetId());
        var page = isOwned ? CityPages.BuildMenu : CityPages.BuyLot;
        var isPageInGame = ScenePages.HasPage(page);
        if (!isPageInGame)
        {
            CityPages.OpenPopup(ComingSoonPopup.PageName);
            return;
        }

        clickLotFeedback.PlayFeedbacks();
        GameData.City.SetSelectedLot(this);

        // keep the lot visible: the build menu is at the bottom of the screen, and the other page at the right
        if (isOwned)
            Send(CityCameraEventFactory.CreateFocusWithTargetAtTop(Object));
        else
        {
            Send(new TriggerCameraFocusZoom(CityCameraEventFactory.CloseZoomDistance));
            Send(CityCameraEventFactory.CreateFocusWithTargetAtLeft(Object));
        }

        SetSelected(true);
        Send(new TriggerChangePage(page));
    }
}
