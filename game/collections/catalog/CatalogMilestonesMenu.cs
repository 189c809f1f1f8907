namespace Vantor.UI;

/// <summary>The list of all milestones of the album, with their reward boxes.</summary>
public partial class CatalogMilestonesMenu : Component
{
    const string LOCALIZATION_COMPLETED_AMOUNT_ITEMS_KEY = "completed_amount_items";

    public Text textTotalAmount = null!;
    public GroupTransition milestoneMenu = null!;
    public CatalogMilestonesScrollView milestoneScrollView = null!;
    public SceneObject notificationArrowLeft = null!, notificationArrowRight = null!;

    readonly Listeners listeners = new();

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    protected override void OnCreated() => listeners.Add<OnCollectCatalogReward>(_ => UpdateArrows());

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void FillView()
    {
        milestoneMenu.DoTween(true);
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

    public void CloseMenu() => milestoneMenu.DoTween(false);

    public void SetCompletedAmountText(int currentAmountItems) => textTotalAmount.Content = TextFormat.FillPlaceholders(
        StringTables.Get(TextTables.Catalog, LOCALIZATION_COMPLETED_AMOUNT_ITEMS_KEY),
        currentAmountItems, GameData.Items.GetTotalItems());

    public void GoToCurrentMilestone(int currentAmountItems)
    {
        if (Settings.GetCurrentMilestoneIndex(currentAmountItems, GameData.Catalog.collectedMilestones) is > 0 and var index)
            milestoneScrollView.DoJumpTo(index, 0.5f);
        else
            milestoneScrollView.GoToStart();
    }

    /// <summary>Shows an arrow at the left or right edge of the list if the player can collect a reward box that is hidden beyond this edge.</summary>
    public void UpdateArrows()
    {
        notificationArrowRight.SetActive(FindHiddenBox(isRight: true) is not null);
        notificationArrowLeft.SetActive(FindHiddenBox(isRight: false) is not null);
    }

    void GoToHiddenBox(bool isRight)
    {
        if (FindHiddenBox(isRight) is { } milestone)
            milestoneScrollView.DoJumpTo(milestone, 0.5f);
    }

    CatalogMilestoneData? FindHiddenBox(bool isRight)
    {
        var (min, max) = milestoneScrollView.ContextCatalogMilestones.GetMinAndMaxContext();
        var amount = GameData.Catalog.GetTotalAmount();
        return Array.Find(Settings.milestones, milestone => milestone.collectedAmount <= amount && !GameData.Catalog.HasCollected(milestone.id)
            && (isRight ? milestone.milestoneIndex > max : milestone.milestoneIndex < min));
    }
}
