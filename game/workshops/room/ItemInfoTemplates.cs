namespace Vantor.UI.Kit;

/// <summary>Templates for what the workshops show on the item cards in their storage lists, such as the time and the price of the work.</summary>
public static class ItemInfoTemplates
{
    public static readonly PooledTemplate<ItemInfoView>
        Cleaning = CreateView<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.AddTagText()),
        College = CreateView<ItemInfoViewCollege>(static (view, tag) => view.worthText = tag.AddTagText()),
        RepairShop = CreateView<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.AddTagText()),
        ItemDismantle = CreateView<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.AddTagText()),
        FrameDismantle = new(nameof(ItemInfoViewFrameDismantle),
            static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = card.AddTagBelow().AddTagText()));

    /// <summary>Templates of the list cells that contain these item cards.</summary>
    public static readonly PooledTemplate<ItemCell>
        CleaningCells = Cells(Cleaning),
        CollegeCells = Cells(College),
        RepairShopCells = Cells(RepairShop),
        ItemDismantleCells = Cells(ItemDismantle),
        FrameDismantleCells = Cells(FrameDismantle);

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
