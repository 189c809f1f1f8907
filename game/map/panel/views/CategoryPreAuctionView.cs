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

        availableItems = GetAvailableItems(selectedAuction).FindAll(item => item.Definition.category == selectedPinData.trackingId);
        discoveredItems = availableItems.FindAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId));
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
        body.AddRow(row =>
        {
            view.categoryIcon = row.AddEmptyPicture(92);
            view.categoryName = row.AddEmptyText(Theme.Heading);
            view.categoryName.Object.SetSize(grow: 1);
        }, Theme.SpacingM, name: "category").CentreChildrenVertically();
        view.discoveredItemsBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
