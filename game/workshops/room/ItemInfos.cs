namespace Vantor.UI.Kit;

/// <summary>The information that workshops show on the item cards of their storage lists.</summary>
public static class ItemInfos
{
    public static readonly Template<ItemInfoView>
        Cleaning = OnCard<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.TagLine()),
        College = OnCard<ItemInfoViewCollege>(static (view, tag) => view.worthText = tag.TagLine()),
        RepairShop = OnCard<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.TagLine()),
        ItemDismantle = OnCard<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.TagLine()),
        FrameDismantle = new(nameof(ItemInfoViewFrameDismantle), static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = card.TagBelow().TagLine()));

    /// <summary>The list cells whose cards show this information.</summary>
    public static readonly Template<ItemCell>
        CleaningCells = Cells(Cleaning),
        CollegeCells = Cells(College),
        RepairShopCells = Cells(RepairShop),
        ItemDismantleCells = Cells(ItemDismantle),
        FrameDismantleCells = Cells(FrameDismantle);

    static Template<ItemCell> Cells(Template<ItemInfoView> info) => ItemLists.DraggableCellOf<DraggableItem>(ItemLists.BuildFace(hasDetails: true, info: info));

    /// <summary>Shows the time above the card, and everything else below it.</summary>
    static Template<ItemInfoView> OnCard<T>(Action<T, SceneObject> addMore) where T : ItemInfoView, new() => new(typeof(T).Name, parent => Fill<T>(parent, (view, card) =>
    {
        view.text = card.TagAbove().TagLine();
        addMore(view, card.TagBelow());
    }));

    static T Fill<T>(SceneObject parent, Action<T, SceneObject> build) where T : ItemInfoView, new() => parent.Child("work").Filling().Add<T>(view => build(view, view.Object));
}
