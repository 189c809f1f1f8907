namespace Vantor.UI;

/// <summary>One milestone of the album, with the required number of items and the reward box.</summary>
public partial class CatalogMilestoneItemView : FancyScrollRectCell<CatalogMilestoneData, ContextCatalogMilestones>
{
    const string LOCALIZATION_ITEMS_STEP_KEY = "milestone_step_text";
    const int CollectedMilliseconds = 1000;

    readonly SingleTaskRunner collectRunner = new();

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

    /// <summary>The milestone that the cell shows, or null while the cell is hidden.</summary>
    CatalogMilestoneData? milestoneData;

    Image ClosedBox { get => toCollectRewardImage; set => toCollectRewardImage = value; }

    Image OpenBox { get => collectedRewardImage; set => collectedRewardImage = value; }

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    /// <summary>Returns the index of the shown milestone, or -1 while the cell is hidden.</summary>
    public int GetMilestoneIndex() => milestoneData?.milestoneIndex ?? -1;

    public CatalogMilestoneData? GetMilestoneData() => milestoneData;

    /// <summary>Shows a milestone in this cell, and reports that it is visible instead of the previous one.</summary>
    public override void UpdateContent(CatalogMilestoneData itemData)
    {
        if (milestoneData is { } previousMilestone)
            Context.RemoveVisible(previousMilestone);

        milestoneData = itemData;
        Context.AddVisible(itemData);
        UpdateView();
        UpdateOrder();
        Context.UpdateArrows();
    }

    /// <summary>Sorts the milestones, so that each is drawn over the progress bar of the previous one.</summary>
    void UpdateOrder()
    {
        foreach (var cell in Object.Parent!.GetAllInBranch<CatalogMilestoneItemView>().OrderBy(static cell => cell.GetMilestoneIndex()))
            cell.Object.SetAsLastSibling();
    }

    /// <summary>Shows or hides the cell. A hidden cell no longer counts as a visible milestone.</summary>
    public override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        if (visible)
            return;
        if (milestoneData is not { } hiddenMilestone)
            return;

        milestoneData = null;
        Context.RemoveVisible(hiddenMilestone);
        Context.UpdateArrows();
    }

    void UpdateView()
    {
        if (milestoneData is not { } milestone)
            return;

        var foundItems = GameData.Catalog.GetTotalAmount();
        var requiredItems = milestone.collectedAmount;
        var isReached = foundItems >= requiredItems;
        var text = StringTables.Get(TextTables.Catalog, LOCALIZATION_ITEMS_STEP_KEY);
        stepAmount.Content = TextFormat.FillPlaceholders(text, HelperConvertAndFormat.FormatNumber(requiredItems));
        milestoneDot.Style = isReached ? Theme.OrangeSign : Theme.GreySign;
        UpdateReward(milestone, isReached);
        UpdateBars(milestone, foundItems);
    }

    /// <summary>Shows the milestone's boxes, and the button that collects them. The boxes are open once the player has collected them.</summary>
    void UpdateReward(CatalogMilestoneData milestone, bool isReached)
    {
        var isCollected = GameData.Catalog.HasCollected(milestone.id);
        var boxCount = milestone.rewardsData?.value ?? 0;
        var canCollect = isReached && !isCollected && boxCount > 0;
        ShowOpenBox(isCollected);
        collectButton.SetActive(canCollect);

        rewardObj.SetActive(boxCount > 0);
        rewardValue.Content = boxCount > 1 ? $"×{boxCount}" : "";
        ClosedBox.Picture = CatalogBoxPictures.GetBoxPicture(milestone);
        OpenBox.Picture = CatalogBoxPictures.GetBoxPicture(milestone, isOpen: true);
    }

    /// <summary>Fills the bar between this milestone and the next one. The first milestone also has a bar before it.</summary>
    void UpdateBars(CatalogMilestoneData milestone, int foundItems)
    {
        var requiredItems = milestone.collectedAmount;
        var next = Settings.GetNextMilestone(milestone);
        nextStatusBar.SetActiveBar(next is not null);
        ShowProgress(nextStatusBar, foundItems, from: requiredItems, to: next?.collectedAmount ?? 0);

        var isFirst = Settings.GetBeforeMilestone(milestone) is null;
        beforeStatusBar.SetActiveBar(isFirst);
        ShowProgress(beforeStatusBar, foundItems, from: 0, to: requiredItems);
    }

    /// <summary>Fills a bar without an animation. It is empty at the amount <paramref name="from"/> and full at the amount <paramref name="to"/>.</summary>
    static void ShowProgress(FillBar bar, int amount, int from, int to) => bar.SetTargetFillValue(GetProgress(amount, from, to), force: true);

    /// <summary>Returns how far the amount has come on the way between two others, from 0 to 1.</summary>
    static float GetProgress(int amount, int from, int to) => to == from ? 0 : Math.Clamp((float)(amount - from) / (to - from), 0, 1);

    void CollectedReward(bool collected)
    {
        ClosedBox.Object.SetActive(!collected);
        OpenBox.Object.SetActive(collected);
        checkImage.SetActive(collected);
    }

    /// <summary>Shows an open reward box with a check mark, or a closed one.</summary>
    void ShowOpenBox(bool isOpen) => CollectedReward(isOpen);

    public void CollectReward() => collectRunner.RunUnlessBusy(Collect).Forget();

    /// <summary>Collects the milestone's reward from the server, and shows a check mark.</summary>
    async Task Collect()
    {
        if (milestoneData is not { } milestone)
            return;

        // tells the analytics to which milestone the reward belongs
        Send(new TriggerVirtualTransactionExtraInfo(milestone.id));
        var result = await RuntimeCatalogScriptable.PostCollectMilestone(milestone.id);
        if (!result.TryGetResponse(out var response))
            return;

        GameData.Catalog.SetCollectedMilestones(response.collectedMilestones);
        collectButton.SetActive(false);
        checkImage.SetActive(true);
        HelperCore.TriggerAudio(AudioList.GENERIC_COLLECT);
        Send(new OnCollectCatalogReward(milestone));

        // the closed box stays for a moment, before UpdateView replaces it with the open one
        await Wait.Milliseconds(CollectedMilliseconds);
        if (!IsDestroyed)
            UpdateView();
    }
}
