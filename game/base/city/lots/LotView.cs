namespace Vantor;

/// <summary>A piece of land in the city. The player can buy it and then place a building there.</summary>
public partial class LotView : Component, IHasTouchableParts
{
    public SettingsLotScriptable settingsLot = null!;

    public float timeWaitEndFeedback = 0.3f;
    public PlayAudioData unlockLotSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    readonly Listeners listeners = new();

    /// <summary>Whether the lot belongs to the player whose city is shown.</summary>
    public bool unlocked { get; private set; }

    public IEnumerable<SceneObject> TouchableParts => Object.GetAllInBranch<BoxCollider>().ConvertAll(static collider => collider.Object);

    static bool IsVisiting => GameData.Player.isVisitingCity;

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(OnPageChanged).Add<OnPlayerDataChanged>(_ => UpdateForPlayer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => InitializeLot();

    public void InitializeLot()
    {
        if (settingsLot.Data.locked)
            SetOffWorldCanvas();
        else if (!unlocked)
            SetLockedState(true);
    }

    void OnPageChanged(TriggerChangePage change)
    {
        if (change.pageState != CityPages.Main || settingsLot.Data.locked)
            return;

        if (unlocked)
            UpdateUnlockedPin();
        else
            SetLockedState(false);
    }

    /// <summary>Updates the lot and its pin after a change of the player's level or balance, because the player may now be able to buy the lot.</summary>
    void UpdateForPlayer()
    {
        if (!unlocked && !settingsLot.Data.locked
            && (CheckRequirements() != isForSale || lockedPin is { IsActiveSelf: true } && CheckCosts() != showsAffordablePin))
            SetLockedState(false);
    }

    // --- settings

    public string GetId() => settingsLot.Data.id;

    public GridCell GetStartCell() => settingsLot.Data.startCell;

    public GridCell GetSizeLot() => settingsLot.Data.size;

    public System.Numerics.Vector3 GetCenterPosition() => Object.Position;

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

    /// <param name="force">Whether to update the lot even if its state hasn't changed.</param>
    void SetLockedState(bool force)
    {
        var isMet = CheckRequirements();
        if (force || isMet != isForSale)
            ShowLockedGround(isMet);
        ShowLockedPins(isMet && !IsVisiting, CheckCosts);
        CheckLockedLotText();
    }

    /// <summary>Sets whether the lot belongs to the player, and updates its appearance.</summary>
    public void UnlockLot(bool unlock, bool doFeedback)
    {
        if (!unlock)
        {
            ShowUnlocked(false);
            return;
        }

        unlocked = true;
        ShowUnlocked(true);
        UpdateUnlockedPin();
        if (doFeedback)
            StartRoutine(Unlock());
    }

    /// <summary>Starts the effects of buying the lot. They play until the server has answered.</summary>
    public void StartUnlockLotFeedback()
    {
        Send(new TriggerCameraFocusPosition(Object));
        Send(new TriggerCameraFocusZoom(CityCameraEventFactory.CloseZoomDistance));
        Send(new TriggerAudio(unlockLotSound));
        startEditModelFeedback.PlayFeedbacks();
    }

    /// <summary>Stops the visual effects that play while the player buys this lot. Called when the purchase has failed.</summary>
    public void CancelUnlockLotFeedback()
    {
        startEditModelFeedback.StopFeedbacks();
        AfterEndFeedback();
    }

    IEnumerator Unlock()
    {
        GameData.CityAnimation.SetDoingFeedback(true);
        startEditModelFeedback.StopFeedbacks();
        endEditModelFeedback.PlayFeedbacks();
        yield return new WaitSeconds(timeWaitEndFeedback);
        AfterEndFeedback();
    }

    protected virtual void AfterEndFeedback()
    {
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerChangePage(CityPages.Main));
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        GameData.CityAnimation.SetDoingFeedback(false);
    }

    /// <summary>Shows a pin with a plus on the player's lot as long as nothing is built there.</summary>
    public void UpdateUnlockedPin() => ShowEmptyPin(unlocked && !IsVisiting && !LotIsInUse());

    // --- taps

    public void OnTapLot()
    {
        var page = GameData.PlayerCity.HasLotSaveData(GetId()) ? CityPages.BuildMenu : CityPages.BuyLot;
        if (settingsLot.Data.locked || LotIsInUse())
            return;

        if (!ScenePages.HasPage(page))
        {
            CityPages.OpenPopup(ComingSoonPopup.PageName);
            return;
        }

        clickLotFeedback.PlayFeedbacks();
        GameData.City.SetSelectedLot(this);
        Send(page == CityPages.BuildMenu
            ? CityCameraEventFactory.CreateFocusWithTargetAtTop(Object)
            : CityCameraEventFactory.CreateFocusWithTargetAtLeft(Object));
        SetSelected(true);
        Send(new TriggerChangePage(page));
    }
}
