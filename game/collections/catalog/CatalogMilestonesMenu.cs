namespace Vantor.UI;

/// <summary>The list of all milestones of the album, with their reward boxes.</summary>
public partial class CatalogMilestonesMenu : Component
{
    const string LOCALIZATION_COMPLETED_AMOUNT_ITEMS_KEY = "completed_amount_items";

    /// <summary>The alignment that scrolls a milestone to the middle of the visible part.</summary>
    const float CentreOfList = 0.5f;

    public Text textTotalAmount = null!;
    public GroupTransition milestoneMenu = null!;
    public CatalogMilestonesScrollView milestoneScrollView = null!;
    public SceneObject notificationArrowLeft = null!, notificationArrowRight = null!;

    readonly Listeners listeners = new();

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnCollectCatalogReward>(_ => UpdateArrows());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the list at the last milestone whose reward is collected.</summary>
    public void FillView()
    {
        milestoneMenu.Show();
        milestoneScrollView.ContextCatalogMilestones.onAddIndexAction = UpdateArrows;
        UpdateProgress();
        GoToCurrentMilestone(GameData.Catalog.GetTotalAmount());
    }

    /// <summary>Updates the milestones after the number of items that the player has found has changed.</summary>
    public void UpdateProgress()
    {
        SetCompletedAmountText(GameData.Catalog.GetTotalAmount());
        milestoneScrollView.UpdateData(Settings.milestones);
        UpdateArrows();
    }

    public void CloseMenu() => milestoneMenu.Hide();

    public void SetCompletedAmountText(int currentAmountItems) => textTotalAmount.Content = TextFormat.FillPlaceholders(
        StringTables.Get(TextTables.Catalog, LOCALIZATION_COMPLETED_AMOUNT_ITEMS_KEY),
        currentAmountItems, GameData.Items.GetTotalItems());

    public void GoToCurrentMilestone(int currentAmountItems)
    {
        var index = Settings.GetCurrentMilestoneIndex(currentAmountItems, GameData.Catalog.collectedMilestones);
        if (index > 0)
            milestoneScrollView.DoJumpTo(index, CentreOfList);
        else
            milestoneScrollView.GoToStart();
    }

    /// <summary>Shows a button at the left or right edge of the list if the player can collect a reward box that is hidden beyond this edge.</summary>
    public void UpdateArrows()
    {
        notificationArrowRight.SetActive(FindHiddenBox(isRight: true) is not null);
        notificationArrowLeft.SetActive(FindHiddenBox(isRight: false) is not null);
    }

    void GoToHiddenBox(bool isRight)
    {
        if (FindHiddenBox(isRight) is { } milestone)
            milestoneScrollView.DoJumpTo(milestone, CentreOfList);
    }

    /// <summary>Returns a milestone whose reward box can be collected, but is hidden beyond the left or right edge of the list, or null.</summary>
    CatalogMilestoneData? FindHiddenBox(bool isRight)
    {
        var (firstVisible, lastVisible) = milestoneScrollView.ContextCatalogMilestones.GetVisibleRange();
        var foundItems = GameData.Catalog.GetTotalAmount();
        return Array.Find(Settings.milestones, milestone => CanCollect(milestone) && IsBeyondEdge(milestone.milestoneIndex));

        bool CanCollect(CatalogMilestoneData milestone)
        {
            var requiredItems = milestone.collectedAmount;
            return foundItems >= requiredItems && !GameData.Catalog.HasCollected(milestone.id);
        }

        bool IsBeyondEdge(int index) => isRight ? index > lastVisible : index < firstVisible;
    }
}
