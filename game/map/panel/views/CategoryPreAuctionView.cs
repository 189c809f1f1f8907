namespace Vantor;

/// <summary>Panel of a pin whose auctions contain items of one category, such as toys.</summary>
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
        discoveredItemsBar.SetText(GetText("total_discovered_items", discoveredItems.Count, availableItems.Count));
        discoveredItemsBar.SetTargetFillValue(availableItems.Count == 0 ? 0 : (float)discoveredItems.Count / availableItems.Count, force: true);
        FillIcon().Forget();
        categoryName.Content = HelperCore.GetLocalizedCategory(selectedPinData.trackingId);
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    protected override void FillAllItemsCollected()
    {
        if (selectedAuction is null)
            return;
        availableItems = GetAvailableItems(selectedAuction).FindAll(item => item.Kind.category == selectedPinData.trackingId);
        discoveredItems = availableItems.FindAll(static item => Catalog.HasDiscoveredItem(item.itemConfigId));
        ShowBar(discoveredItems.Count, availableItems.Count, GetText("items_discovered", discoveredItems.Count, availableItems.Count));
    }

    async Task FillIcon() =>
        icon = await HelperCore.LoadAdressableIcon(categoryIcon, icon, HelperCore.GetCategoryIconAddressableID(selectedPinData.trackingId));

    void Release()
    {
        icon?.Release();
        icon = null;
    }

    public override void OnClose()
    {
        base.OnClose();
        Release();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Release();
    }

    public static BasePreAuctionView Build(SceneObject parent) => Build<CategoryPreAuctionView>(parent, static (body, view) =>
    {
        body.Row(row =>
        {
            view.categoryIcon = row.Picture(null, 92);
            view.categoryName = row.Text("", Theme.Heading);
            view.categoryName.Object.SetSize(grow: 1);
        }, Theme.SpacingM, name: "category").CentreChildren();
        view.discoveredItemsBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    });
}
