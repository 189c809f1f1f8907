namespace Vantor.UI.Kit;

/// <summary>What workshops tell of an item on the cards of their drawers.</summary>
public static class ItemInfos
{
    const float TagHeight = 20, Overhang = 15;

    public static readonly Template<ItemInfoView>
        Cleaning = OnCard<ItemInfoViewCleaning>(static (view, tag) => view.priceText = Line(tag)),
        College = OnCard<ItemInfoViewCollege>(),
        RepairShop = OnCard<ItemInfoViewRepairShop>(static (view, tag) => view.priceText = Amount(tag, "tool")),
        ItemDismantle = OnCard<ItemInfoViewItemDismantle>(static (view, tag) => view.materialsText = Line(tag)),
        FrameDismantle = new(nameof(ItemInfoViewFrameDismantle), static parent => Fill<ItemInfoViewFrameDismantle>(parent, static (view, card) => view.text = Line(Below(card))));

    /// <summary>The cells of drawers whose cards tell it.</summary>
    public static readonly Template<ItemCell>
        CleaningCells = Cells(Cleaning),
        CollegeCells = Cells(College),
        RepairShopCells = Cells(RepairShop),
        ItemDismantleCells = Cells(ItemDismantle),
        FrameDismantleCells = Cells(FrameDismantle);

    static Template<ItemCell> Cells(Template<ItemInfoView> info) => ItemLists.DraggableCellOf<DraggableItem>(ItemLists.BuildFace(hasDetails: true, info: info));

    /// <summary>The time stands over the card, and what else there is to say below it.</summary>
    static Template<ItemInfoView> OnCard<T>(Action<T, SceneObject>? addMore = null) where T : ItemInfoView, new() => new(typeof(T).Name, parent => Fill<T>(parent, (view, card) =>
    {
        view.text = Line(Tag(card, "time", new(0.5f, 1), 78, Overhang));
        addMore?.Invoke(view, Below(card));
    }));

    static T Fill<T>(SceneObject parent, Action<T, SceneObject> build) where T : ItemInfoView, new() => parent.Child("work").Filling().Add<T>(view => build(view, view.Object));

    static SceneObject Below(SceneObject card) => Tag(card, "yield", new(0.5f, 0), ItemCards.CellSize.X, -Overhang);

    static SceneObject Tag(SceneObject card, string name, Vector2 edge, float width, float offset)
    {
        var tag = card.Child(name).Pinned(edge, new(width, TagHeight), new(0, offset));
        tag.Painted(Theme.Pill);
        return tag;
    }

    static Text Line(SceneObject tag)
    {
        var text = tag.Text("", Theme.OnGlass with { Size = 13, MinSize = 8 });
        text.Object.Filling(2);
        return text;
    }

    static Text Amount(SceneObject tag, string icon)
    {
        tag.Icon(icon, 16).Object.Pinned(new(0.5f), new(16), new(-14, 0));
        var text = Line(tag);
        text.Rect.OffsetMin += new Vector2(20, 0);
        return text;
    }
}
