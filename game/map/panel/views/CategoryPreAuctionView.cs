namespace Vantor;

/// <summary>Panel of a map pin whose auctions contain items of one category, such as toys.</summary>
public partial class CategoryPreAuctionView : BasePreAuctionView
{
    public Image categoryIcon = null!;
    public Text categoryName = null!;
    public FillBar discoveredItemsBar = null!;

    AddressableAsset<Picture>? icon;

    public override void Fill()
    {
        // also counts the items that can only be won at a higher player level
        useMaxLevelForAvailableItems = true;
        base.Fill();
        FillIcon().Forget();
        categoryName.Content = HelperCore.GetLocalizedCategory(selectedPinData.trackingId);
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    protected override void FillAllItemsCollected()
    {
        if (selectedAuction is null)
            return;

        UpdateAvailableAndDiscoveredItems(selectedAuction, category: selectedPinData.trackingId);
        FillDiscoveredItems(discoveredItemsBar);
    }

    async Task FillIcon() =>
        icon = await HelperCore.LoadAdressableIcon(categoryIcon, icon, HelperCore.GetCategoryIconAddressableID(selectedPinData.trackingId));

    void ReleaseIcon()
    {
        icon?.Release();
        icon = null;
    }

    public override void OnClose()
    {
        base.OnClose();
        ReleaseIcon();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseIcon();
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<CategoryPreAuctionView>(parent, static (body, view) =>
    {
        var categoryRow = body.AddRow(spacing: Theme.SpacingM, name: "category").CentreChildrenVertically();
        view.categoryIcon = categoryRow.AddEmptyPicture(92);
        view.categoryName = categoryRow.AddEmptyText(Theme.Heading);
        view.categoryName.Object.SetSize(grow: 1);
        view.discoveredItemsBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
