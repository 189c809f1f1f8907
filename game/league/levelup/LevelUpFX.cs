namespace Vantor;

/// <summary>The page of a new level: the number turns over, and what the level brings comes in one after another. The player may claim it at once.</summary>
public partial class LevelUpFX : Component
{
    const float BeforeReveal = 1, BetweenReveals = 0.3f;

    public AddressableScriptableReference<RuntimeLevelUpScriptable> levelUpScriptableReference = new();
    public UIPage page = null!;
    public Text txtLevel = null!;
    public ScrollView scrollRect = null!;
    public UIListHolderComponent uIListHolderComponent = null!;
    public AdButton adButton = null!;
    public ButtonUI claimButton = null!;
    public FeedbacksSystem levelUpFeedbacks = null!;
    public Confetti confetti = null!;

    /// <summary>By the currency that each shows. What has none is paid all the same.</summary>
    public Dictionary<CurrencyType, Template<RewardValueCell>> rewardCellsPrefab = [];
    public Template<LevelUpItemCell> unlockedBuildingLevelUpItemCellPrefab = null!, upgradeBuildingLevelUpItemCellPrefab = null!;

    readonly AddressableController addressableController = new();
    bool viewAd, isCollecting;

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
        SetButtons(true);
        addressableController.Clear();
        uIListHolderComponent.Clear();
        FillRewardsLevelUp();
        SetOldLevel();
        levelUpFeedbacks.PlayFeedbacks();
        StartRoutine(nameof(CreateRewardsSlowly), CreateRewardsSlowly());
    }

    void FillRewardsLevelUp()
    {
        foreach (var reward in LevelUp.GetLevelUpData()?.rewardsData ?? [])
            if (rewardCellsPrefab.TryGetValue(reward.rewardSubType, out var template))
                uIListHolderComponent.Spawn(template).SetValue(reward.value);
        AddBuildings(LevelUp.GetUnlockedBuildings(), unlockedBuildingLevelUpItemCellPrefab);
        AddBuildings(LevelUp.GetUpgradeBuildings(), upgradeBuildingLevelUpItemCellPrefab);
        foreach (var one in uIListHolderComponent.GetList())
        {
            one.Get<ScaleTransition>()?.SetState(false);
            one.SetActive(false);
        }
    }

    void AddBuildings(List<LevelUpItem> buildings, Template<LevelUpItemCell> template)
    {
        foreach (var building in buildings)
        {
            uIListHolderComponent.Spawn(template).Initialize(building).Forget();
            addressableController.AddRelease(building.iconAsset);
        }
    }

    IEnumerator CreateRewardsSlowly()
    {
        yield return new WaitSeconds(BeforeReveal);
        yield return TurnNumber();
        foreach (var one in uIListHolderComponent.GetList().ToArray())
        {
            one.SetActive(true);
            one.Get<ScaleTransition>()?.DoTween(true);
            ScrollToEnd();
            yield return new WaitSeconds(BetweenReveals);
        }
        ScrollToEnd();
    }

    /// <summary>The disc turns over, and the new level is on its back.</summary>
    IEnumerator TurnNumber()
    {
        var disc = txtLevel.Object.Parent!;
        yield return disc.TweenScale(new(0.02f, 1, 1), 0.14f, Ease.QuadIn);
        SetNewLevel();
        confetti.Play();
        disc.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
    }

    void ScrollToEnd() => scrollRect.Position = Vector2.UnitX;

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

    /// <summary>The claim. A second tap changes nothing; after a failure the player can try again.</summary>
    public void CollectRewards()
    {
        if (!isCollecting)
            Collect().Forget();
    }

    async Task Collect()
    {
        SetButtons(false);
        var isPaid = false;
        try
        {
            isPaid = await LevelUp.CollectRewards(viewAd) is not null;
        }
        finally
        {
            if (!isPaid)
                SetButtons(true);
        }
        if (!isPaid)
            return;
        if (LevelUp.GetLevelUpData() is { } levelUp)
            Send(new OnLevelUp(levelUp.oldLevel, levelUp.newLevel));
        await Close();
    }

    void SetButtons(bool areOn)
    {
        isCollecting = !areOn;
        claimButton.SetEnabled(areOn);
        adButton.SetEnabled(areOn);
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
