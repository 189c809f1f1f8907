namespace Vantor.UI;

/// <summary>One milestone of the album, with the required number of items and the reward box.</summary>
public partial class CatalogMilestoneItemView : FancyScrollRectCell<CatalogMilestoneData, ContextCatalogMilestones>
{
    const string LOCALIZATION_ITEMS_STEP_KEY = "milestone_step_text";
    const int CollectedMilliseconds = 1000;

    public BoxGraphic milestoneDot = null!;
    public Text stepAmount = null!, rewardValue = null!;
    public SceneObject rewardObj = null!, checkImage = null!, collectButton = null!;
    public Image collectedRewardImage = null!, toCollectRewardImage = null!;

    /// <summary>The progress bar between this milestone and the next one.</summary>
    public FillBar nextStatusBar = null!;

    /// <summary>
    /// The progress bar before this milestone. Only the first milestone shows it, because the others have the bar of the previous milestone there.
    /// </summary>
    public FillBar beforeStatusBar = null!;

    CatalogMilestoneData? milestoneData;
    readonly SingleTaskRunner collectRunner = new();

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    public int GetMilestoneIndex() => milestoneData?.milestoneIndex ?? -1;

    public CatalogMilestoneData? GetMilestoneData() => milestoneData;

    public override void UpdateContent(CatalogMilestoneData itemData)
    {
        if (milestoneData is { } previous)
            Context.RemoveIndex(previous.milestoneIndex);
        milestoneData = itemData;
        Context.AddIndex(itemData.milestoneIndex);
        UpdateView();
        UpdateOrder();
        Context.SendDoAction();
    }

    /// <summary>Sorts the milestones, so that each is drawn over the progress bar of the previous one.</summary>
    void UpdateOrder()
    {
        foreach (var cell in Object.Parent!.GetAllInBranch<CatalogMilestoneItemView>().OrderBy(static cell => cell.GetMilestoneIndex()))
            cell.Object.SetAsLastSibling();
    }

    public override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        if (visible || milestoneData is not { } hiddenMilestone)
            return;

        milestoneData = null;
        Context.RemoveIndex(hiddenMilestone.milestoneIndex);
        Context.SendDoAction();
    }

    void UpdateView()
    {
        if (milestoneData is not { } milestone)
            return;

        var amount = GameData.Catalog.GetTotalAmount();
        stepAmount.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Catalog, LOCALIZATION_ITEMS_STEP_KEY),
            HelperConvertAndFormat.FormatNumber(milestone.collectedAmount));
        milestoneDot.Style = amount >= milestone.collectedAmount ? Theme.ReachedStop : Theme.UpcomingStop;
        var isCollected = GameData.Catalog.HasCollected(milestone.id);
        var boxes = milestone.rewardsData?.value ?? 0;
        CollectedReward(isCollected);
        collectButton.SetActive(!isCollected && amount >= milestone.collectedAmount && boxes > 0);
        rewardObj.SetActive(boxes > 0);
        rewardValue.Content = boxes < 2 ? "" : $"×{boxes}";
        toCollectRewardImage.Picture = CatalogBoxPictures.GetBoxPicture(milestone);
        collectedRewardImage.Picture = CatalogBoxPictures.GetBoxPicture(milestone, isOpen: true);
        var next = Settings.GetNextMilestone(milestone);
        nextStatusBar.SetActiveBar(next is not null);
        nextStatusBar.SetTargetFillValue(GetProgress(amount, milestone.collectedAmount, next?.collectedAmount ?? 0), force: true);
        beforeStatusBar.SetActiveBar(Settings.GetBeforeMilestone(milestone) is null);
        beforeStatusBar.SetTargetFillValue(GetProgress(amount, 0, milestone.collectedAmount), force: true);
    }

    static float GetProgress(int amount, int from, int to) => to == from ? 0 : Math.Clamp((float)(amount - from) / (to - from), 0, 1);

    void CollectedReward(bool collected)
    {
        toCollectRewardImage.Object.SetActive(!collected);
        collectedRewardImage.Object.SetActive(collected);
        checkImage.SetActive(collected);
    }

    public void CollectReward() => Collect().Forget();

    Task Collect() => collectRunner.RunUnlessBusy(async () =>
    {
        if (milestoneData is not { } milestone)
            return;

        Send(new TriggerVirtualTransactionExtraInfo(milestone.id));
        var result = await RuntimeCatalogScriptable.PostCollectMilestone(milestone.id);
        if (!result.TryGetResponse(out var answer))
            return;

        GameData.Catalog.SetCollectedMilestones(answer.collectedMilestones);
        collectButton.SetActive(false);
        checkImage.SetActive(true);
        HelperCore.TriggerAudio(AudioList.GENERIC_COLLECT);
        Send(new OnCollectCatalogReward(milestone));
        await Wait.Milliseconds(CollectedMilliseconds);
        if (!IsDestroyed)
            UpdateView();
    });
}
