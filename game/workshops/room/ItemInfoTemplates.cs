namespace Vantor.UI.Kit;

/// <summary>
/// Templates for what the workshops show on item cards, such as the time and the price of the work, and for the list cells that contain these cards.
/// </summary>
public static class ItemInfoTemplates
{
    public static readonly PooledTemplate<ItemInfoView> Cleaning =
        CreateView<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> College =
        CreateView<ItemInfoViewCollege>(static (view, tag) => view.worthText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> RepairShop =
        CreateView<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> ItemDismantle =
        CreateView<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.AddTagText());

    public static readonly PooledTemplate<ItemInfoView> FrameDismantle = new(nameof(ItemInfoViewFrameDismantle),
        static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = card.AddTagBelow().AddTagText()));

    public static readonly PooledTemplate<ItemCell> CleaningCells = Cells(Cleaning);
    public static readonly PooledTemplate<ItemCell> CollegeCells = Cells(College);
    public static readonly PooledTemplate<ItemCell> RepairShopCells = Cells(RepairShop);
    public static readonly PooledTemplate<ItemCell> ItemDismantleCells = Cells(ItemDismantle);
    public static readonly PooledTemplate<ItemCell> FrameDismantleCells = Cells(FrameDismantle);

    static PooledTemplate<ItemCell> Cells(PooledTemplate<ItemInfoView> info) =>
        ItemListFactory.CreateDraggableCell<DraggableItem>(ItemListFactory.CreateContentTemplate(hasDetails: true, info: info));

    /// <summary>Creates a template that shows the time of the work above the item card, and other information below it.</summary>
    static PooledTemplate<ItemInfoView> CreateView<T>(Action<T, SceneObject> addOtherInfo) where T : ItemInfoView, new() =>
        new(typeof(T).Name, parent => Fill<T>(parent, (view, card) =>
        {
            view.text = card.AddTagAbove().AddTagText();
            addOtherInfo(view, card.AddTagBelow());
        }));

    static T Fill<T>(SceneObject parent, Action<T, SceneObject> buildContent) where T : ItemInfoView, new() =>
        parent.Child("work").FillParent().Add<T>(view => buildContent(view, view.Object));
}
