namespace Vantor.UI.Kit;

/// <summary>What workshops tell of an item on the cards of their drawers.</summary>
public static class ItemInfos
{
    public static readonly Template<ItemInfoView>
        Cleaning = OnCard<ItemInfoViewCleaning>(static (view, tag) => view.priceText = tag.TagLine()),
        College = OnCard<ItemInfoViewCollege>(static (view, tag) => view.worthText = tag.TagLine()),
        RepairShop = OnCard<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = tag.TagLine()),
        ItemDismantle = OnCard<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = tag.TagLine()),
        FrameDismantle = new(nameof(ItemInfoViewFrameDismantle), static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = card.TagBelow().TagLine()));

    /// <summary>The cells of drawers whose cards tell it.</summary>
    public static readonly Template<ItemCell>
        CleaningCells = Cells(Cleaning),
        CollegeCells = Cells(College),
        RepairShopCells = Cells(RepairShop),
        ItemDismantleCells = Cells(ItemDismantle),
        FrameDismantleCells = Cells(FrameDismantle);

    static Template<ItemCell> Cells(Template<ItemInfoView> info) => ItemLists.DraggableCellOf<DraggableItem>(ItemLists.BuildFace(hasDetails: true, info: info));

    /// <summary>The time stands over the card, and what else there is to say below it.</summary>
    static Template<ItemInfoView> OnCard<T>(Action<T, SceneObject> addMore) where T : ItemInfoView, new() => new(typeof(T).Name, parent => Fill<T>(parent, (view, card) =>
    {
        view.text = card.TagAbove().TagLine();
        addMore(view, card.TagBelow());
    }));

    static T Fill<T>(SceneObject parent, Action<T, SceneObject> build) where T : ItemInfoView, new() => parent.Child("work").Filling().Add<T>(view => build(view, view.Object));
}
