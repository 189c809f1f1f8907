namespace Vantor.UI.Kit;

/// <summary>The panels that workshops put on cells while they are pressed or dragged.</summary>
public static class ItemInfos
{
    public static readonly Template<ItemInfoView>
        Cleaning = Panel<ItemInfoViewCleaning>(static (view, panel) => view.priceText = Line(panel)),
        College = Panel<ItemInfoViewCollege>(),
        RepairShop = Panel<ItemInfoViewRepairShop>(static (view, panel) => view.priceText = Amount(panel, "tool")),
        PawnShop = Panel<ItemInfoViewPawnShop>(),
        ItemDismantle = Panel<ItemInfoViewItemDismantle>(static (view, panel) => view.materialsText = Line(panel)),
        FrameDismantle = Panel<ItemInfoViewFrameDismantle>();

    static Template<ItemInfoView> Panel<T>(Action<T, SceneObject>? addMore = null) where T : ItemInfoView, new() => new(typeof(T).Name, parent =>
    {
        var panel = parent.Column(null, 2, new Edges(Theme.Gap, 5), typeof(T).Name);
        panel.Pinned(new(0.5f, 1), new(ItemCards.CellSize.X + 6, addMore is null ? 32 : 54), new(0, 4));
        panel.Add<Layer>();
        panel.Painted(Theme.Pill with { Radius = 12 });
        var text = Line(panel);
        return panel.Add<T>(view =>
        {
            view.text = text;
            addMore?.Invoke(view, panel);
        });
    });

    static Text Line(SceneObject panel)
    {
        var text = panel.Text("", Theme.OnGlass with { Size = 13, MinSize = 8 });
        text.Object.Sized(height: 20);
        return text;
    }

    static Text Amount(SceneObject panel, string icon)
    {
        Text text = null!;
        panel.Row(row =>
        {
            row.Icon(icon, 20);
            text = Line(row);
        }, 4).Get<RowGroup>()!.Alignment = new(0.5f);
        return text;
    }
}
