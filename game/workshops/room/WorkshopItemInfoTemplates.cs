namespace Vantor.UI.Kit;

/// <summary>
/// Templates for what the workshops show on item cards, such as the time and the price of the work, and for the list cells that contain these cards.
/// </summary>
public static class WorkshopItemInfoTemplates
{
    public static readonly PooledTemplate<ItemInfoView> CleaningInfoTemplate =
        CreateViewTemplate<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> AppraisalInfoTemplate =
        CreateViewTemplate<ItemInfoViewCollege>(static (view, tag) => view.priceIfAuthenticText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> RepairInfoTemplate =
        CreateViewTemplate<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> ItemDismantlingInfoTemplate =
        CreateViewTemplate<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> VehicleFrameDismantlingInfoTemplate =
        new(nameof(ItemInfoViewFrameDismantle), BuildVehicleFrameDismantlingInfo);

    public static readonly PooledTemplate<ItemCell> CleaningCellTemplate = CreateCellTemplate(CleaningInfoTemplate);
    public static readonly PooledTemplate<ItemCell> AppraisalCellTemplate = CreateCellTemplate(AppraisalInfoTemplate);
    public static readonly PooledTemplate<ItemCell> RepairCellTemplate = CreateCellTemplate(RepairInfoTemplate);
    public static readonly PooledTemplate<ItemCell> ItemDismantlingCellTemplate = CreateCellTemplate(ItemDismantlingInfoTemplate);
    public static readonly PooledTemplate<ItemCell> VehicleFrameDismantlingCellTemplate = CreateCellTemplate(VehicleFrameDismantlingInfoTemplate);

    static PooledTemplate<ItemCell> CreateCellTemplate(PooledTemplate<ItemInfoView> info) =>
        ItemListFactory.CreateDraggableCellTemplate<DraggableItem>(ItemListFactory.CreateCellContentTemplate(hasDetails: true, infoPanelTemplate: info));

    /// <summary>Creates a template that shows above the item card how long the workshop needs for the item, and other information below the card.</summary>
    /// <param name="addOtherInfo">Adds the other information to the tag below the card.</param>
    static PooledTemplate<ItemInfoView> CreateViewTemplate<T>(Action<T, SceneObject> addOtherInfo) where T : ItemInfoView, new() =>
        new(typeof(T).Name, card =>
        {
            var info = card.AddChild("work").FillParent();
            return info.Add<T>(view =>
            {
                view.text = info.AddTagAtTop().AddTagText();
                addOtherInfo(view, info.AddTagAtBottom());
            });
        });

    /// <summary>Adds a tag below the item card with the number of parts that the player gets.</summary>
    static ItemInfoView BuildVehicleFrameDismantlingInfo(SceneObject card)
    {
        var info = card.AddChild("work").FillParent();
        return info.Add<ItemInfoViewFrameDismantle>(view => view.text = info.AddTagAtBottom().AddTagText());
    }
}
