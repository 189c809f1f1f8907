namespace Vantor.UI.Kit;

/// <summary>The information that workshops show on the item cards of their storage lists.</summary>
public static class ItemInfoTemplates
{
    public static readonly PooledTemplate<ItemInfoView>
        Cleaning = CreateView<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.AddTagText()),
        College = CreateView<ItemInfoViewCollege>(static (view, tag) => view.worthText = tag.AddTagText()),
        RepairShop = CreateView<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.AddTagText()),
        ItemDismantle = CreateView<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.AddTagText()),
        FrameDismantle = new(nameof(ItemInfoViewFrameDismantle),
            static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = card.AddTagBelow().AddTagText()));

    /// <summary>The list cells whose cards show this information.</summary>
    public static readonly PooledTemplate<ItemCell>
        CleaningCells = Cells(Cleaning),
        CollegeCells = Cells(College),
        RepairShopCells = Cells(RepairShop),
        ItemDismantleCells = Cells(ItemDismantle),
        FrameDismantleCells = Cells(FrameDismantle);

    static PooledTemplate<ItemCell> Cells(PooledTemplate<ItemInfoView> info) =>
        ItemListFactory.CreateDraggableCell<DraggableItem>(ItemListFactory.CreateContentTemplate(hasDetails: true, info: info));

    /// <summary>Shows the time above the card, and everything else below it.</summary>
    static PooledTemplate<ItemInfoView> CreateView<T>(Action<T, SceneObject> addMore) where T : ItemInfoView, new() =>
        new(typeof(T).Name, parent => Fill<T>(parent, (view, card) =>
        {
            view.text = card.AddTagAbove().AddTagText();
            addMore(view, card.AddTagBelow());
        }));

    static T Fill<T>(SceneObject parent, Action<T, SceneObject> build) where T : ItemInfoView, new() =>
        parent.Child("work").FillParent().Add<T>(view => build(view, view.Object));
}
