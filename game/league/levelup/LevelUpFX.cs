namespace Vantor;

/// <summary>The page that presents a new player level. It shows the rewards first, then new buildings, then possible upgrades.</summary>
public partial class LevelUpFX : Component
{
    const float TurnDelaySeconds = 0.3f, RevealDelaySeconds = 0.56f, SecondsBetweenRewards = 0.3f;

    public AddressableScriptableReference<RuntimeLevelUpScriptable> levelUpScriptableReference = new();
    public UIPage page = null!;
    public Text txtLevel = null!;
    public ScrollView scrollRect = null!;
    public UIListHolderComponent uIListHolderComponent = null!, buildingsHolder = null!, upgradesHolder = null!;
    public AdButton adButton = null!;
    public ButtonUI claimButton = null!;
    public FeedbacksSystem levelUpFeedbacks = null!;
    public Confetti confetti = null!;

    /// <summary>The template of the reward cell for each currency. Rewards in other currencies are paid, but not shown.</summary>
    public Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> rewardCellsPrefab = [];
    public PooledTemplate<LevelUpItemCell> unlockedBuildingLevelUpItemCellPrefab = null!, upgradeBuildingLevelUpItemCellPrefab = null!;

    readonly AddressableController addressableController = new();
    readonly Dictionary<CurrencyType, SceneObject> rewardCards = [];
    bool viewAd, isCollecting, isRevealing;

    RuntimeLevelUpData LevelUp => levelUpScriptableReference.Value.Data;

    protected override void OnCreated()
    {
        adButton.FillAdButton(OnCompleteRewardAd, text: "2x");
        page.onEnterPage.Add(OnEnterPage);
    }

    protected override void OnDisabled() => addressableController.ReleaseAll();

    void OnEnterPage()
    {
        viewAd = false;
        SetButtonsEnabled(true);
        addressableController.Clear();
        uIListHolderComponent.Clear();
        buildingsHolder.Clear();
        upgradesHolder.Clear();
        rewardCards.Clear();
        FillRewardsLevelUp();
        SetOldLevel();
        levelUpFeedbacks.PlayFeedbacks();
        StartRoutine(nameof(CreateRewardsSlowly), CreateRewardsSlowly());
    }

    IEnumerable<SceneObject> AllCells => uIListHolderComponent.GetList().Concat(buildingsHolder.GetList()).Concat(upgradesHolder.GetList());

    void FillRewardsLevelUp()
    {
        foreach (var reward in LevelUp.GetLevelUpData()?.rewardsData ?? [])
            if (rewardCellsPrefab.TryGetValue(reward.rewardSubType, out var template))
            {
                var cell = uIListHolderComponent.Spawn(template);
                cell.SetValue(reward.value);
                rewardCards[reward.rewardSubType] = cell.Object;
            }

        var unlocked = LevelUp.GetUnlockedBuildings();
        var upgraded = LevelUp.GetUpgradeBuildings();
        unlocked.AddRange(LevelUp.GetUnlockedFeatures());
        AddBuildings(unlocked, buildingsHolder, unlockedBuildingLevelUpItemCellPrefab, new(GetCellWidth(unlocked.Count), CellHeight));
        AddBuildings(upgraded, upgradesHolder, upgradeBuildingLevelUpItemCellPrefab, new(GetUpgradeCellWidth(upgraded.Count), UpgradeCellHeight));
        scrollRect.Object.SetActive(unlocked.Count > 0);
        upgradesHolder.Object.SetActive(upgraded.Count > 0);
        foreach (var cellObject in AllCells)
        {
            cellObject.Get<ScaleTransition>()?.SetState(false);
            cellObject.SetActive(false);
        }
    }

    void AddBuildings(List<LevelUpItem> buildings, UIListHolderComponent holder, PooledTemplate<LevelUpItemCell> template, Vector2 size)
    {
        foreach (var building in buildings)
        {
            var cell = holder.Spawn(template);
            cell.Object.SetSize(size.X, size.Y);
            cell.Initialize(building).Forget();
            addressableController.AddRelease(building.iconAsset);
        }
    }

    IEnumerator CreateRewardsSlowly()
    {
        isRevealing = true;
        yield return new WaitSeconds(TurnDelaySeconds);
        yield return TurnLevelDisc();
        yield return new WaitSeconds(RevealDelaySeconds);
        foreach (var cell in AllCells.ToArray())
        {
            cell.SetActive(true);
            cell.Get<ScaleTransition>()?.DoTween(true);
            ScrollToEnd();
            yield return new WaitSeconds(SecondsBetweenRewards);
        }

        ScrollToEnd();
        isRevealing = false;
    }

    /// <summary>Shows all rewards immediately if they are still appearing one after another. Otherwise collects them.</summary>
    void ShowAllOrCollect()
    {
        if (!isRevealing)
        {
            CollectRewards();
            return;
        }

        isRevealing = false;
        StopRoutine(nameof(CreateRewardsSlowly));
        SetNewLevel();
        txtLevel.Object.Parent!.TweenScale(Vector3.One, 0.2f, Ease.BackOut);
        foreach (var cell in AllCells)
        {
            if (cell.IsActiveSelf)
                continue;
            cell.SetActive(true);
            cell.Get<ScaleTransition>()?.DoTween(true);
        }

        ScrollToEnd();
    }

    /// <summary>Turns over the disc with the player's level, and shows the new level on it.</summary>
    IEnumerator TurnLevelDisc()
    {
        var disc = txtLevel.Object.Parent!;
        yield return disc.TweenScale(new(0.02f, 1, 1), 0.14f, Ease.QuadIn);
        SetNewLevel();
        confetti.Play();
        disc.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
    }

    void ScrollToEnd() => scrollRect.ScrollPosition = Vector2.UnitX;

    public void SetOldLevel() => txtLevel.Content = $"{LevelUp.GetLevelUpData()?.oldLevel}";

    public void SetNewLevel() => txtLevel.Content = $"{LevelUp.GetLevelUpData()?.newLevel}";

    public void StopFeedbacks() => levelUpFeedbacks.StopFeedbacks();

    void OnCompleteRewardAd(OnShowAdEnd e)
    {
        if (!e.isWatchedUntilEnd)
            return;
        viewAd = true;
        CollectRewards();
    }

    /// <summary>Collects the rewards, unless a request for them is already running. After a failure the player can try again.</summary>
    public void CollectRewards()
    {
        if (!isCollecting)
            CollectAndClose().Forget();
    }

    async Task CollectAndClose()
    {
        SetButtonsEnabled(false);
        var isPaid = false;
        try
        {
            isPaid = await LevelUp.CollectRewards(viewAd) is not null;
        }
        finally
        {
            if (!isPaid)
                SetButtonsEnabled(true);
        }

        if (!isPaid)
            return;

        Send(new TriggerRewardStartCards(rewardCards));
        if (LevelUp.GetLevelUpData() is { } levelUp)
            Send(new OnLevelUp(levelUp.oldLevel, levelUp.newLevel));
        await Close();
    }

    void SetButtonsEnabled(bool areEnabled)
    {
        isCollecting = !areEnabled;
        claimButton.SetEnabled(areEnabled);
        adButton.SetEnabledAdButton(areEnabled);
        if (areEnabled)
            adButton.ShowIfAvailable(LevelUp.GetLevelUpData() is { } levelUp
                && PlayerLevelData.CanDoubleRewardsWithAd(levelUp.newLevel, GameData.Get<SettingsGlobalAdsScriptable>().Data));
    }

    async Task Close()
    {
        LevelUp.ResetlevelUp();
        await Wait.NextFrame();
        if (!IsDestroyed)
            StartRoutine(WaitToClose());
    }

    IEnumerator WaitToClose()
    {
        yield return HelperCore.WaitForParticles();
        StopFeedbacks();
        Send(new TriggerClosePopup());
    }
}
