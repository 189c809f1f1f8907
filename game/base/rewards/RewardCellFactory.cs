namespace Vantor.UI.Kit;

/// <summary>Adds cells, rows and lines that show rewards to the interface.</summary>
public static class RewardCellFactory
{
    /// <summary>The size of one cell.</summary>
    public static readonly Vector2 CellSize = new(84, 92);

    /// <summary>The templates of the cells that show rewards, by currency.</summary>
    public static readonly Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> Cells = CellsOf(Tall);

    static readonly Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> allCells = WithPictures(Tall), flatCells = WithPictures(Flat);

    /// <summary>Adds the picture and the amount of a reward to a cell.</summary>
    delegate (Image Picture, Text Amount) Form(SceneObject cell, Picture? icon);

    /// <summary>Returns the templates for all currencies, and for mystery boxes, skins and items.</summary>
    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> WithPictures(Form form) => new(CellsOf(form))
    {
        [CurrencyType.MYSTERY_BOX] = new("reward box",
            parent => Cell<RewardValueCellMysteryBox>(parent, CurrencyType.MYSTERY_BOX, form, null, static (cell, picture) => cell.mystertBoxIcon = picture)),
        [CurrencyType.SKIN] = new("reward skin", parent => Cell<RewardValueCellSkin>(parent, CurrencyType.SKIN, form, null, static (cell, picture) =>
        {
            cell.skinIcon = picture;
            // a player gets only one of each skin, so its name replaces the amount
            (cell.skinNameText, cell.text) = (cell.text, null);
        })),
        [CurrencyType.ITEM] = new("reward item", parent => Cell<RewardValueCellWithItem>(parent, CurrencyType.ITEM, form, null, static (cell, picture) =>
        {
            cell.itemCard = cell.Object.Add<UIItemCard>(card => card.itemIcon = picture);
            cell.Object.Add<Button>(button => button.Clicked.Add(cell.TriggerItemInfo));
        })),
    };

    static readonly PooledTemplate<Component> plus = new("plus", static parent =>
    {
        var sign = parent.Text("+", Theme.Number with { Colour = Theme.InkSoft });
        sign.Object.Add<ScaleTransition>(PopsUp);
        return sign;
    });

    /// <summary>Adds a row of rewards, optionally with a plus sign between them.</summary>
    public static RewardsGridView RewardsGrid(this SceneObject parent, bool hasPlus = false)
    {
        var row = parent.Row(null, Theme.SpacingS, name: "rewards").SetSize(height: CellSize.Y);
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return row.Add<RewardsGridView>(grid =>
        {
            grid.content = row;
            grid.cellTemplates = allCells;
            grid.plusPrefab = hasPlus ? plus : null;
        });
    }

    /// <summary>Adds a line of small rewards that fits into a text. Each picture stands before its amount.</summary>
    public static RewardsGridView RewardsLine(this SceneObject parent)
    {
        var row = parent.Row(null, Theme.SpacingXS, name: "rewards").CentreChildren();
        row.Get<RowLayout>()!.Alignment = new(1, 0.5f);
        return row.Add<RewardsGridView>(grid =>
        {
            grid.content = row;
            grid.cellTemplates = flatCells;
        });
    }

    /// <summary>Adds a row with a cell for each currency. Only cells with an amount are shown.</summary>
    public static SceneObject RewardCells(this SceneObject parent, float width, float scale, out RewardValueCell[] cells)
    {
        var container = parent.Child("amounts").SetSize(width, CellSize.Y * scale);
        var row = container.Row(null, Theme.SpacingS, name: "cells").PinAt(new(0.5f), new(width / scale, CellSize.Y));
        row.LocalScale = new(scale);
        row.Get<RowLayout>()!.StretchesChildren = false;
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        cells = [.. PriceButtonFactory.Currencies.Select(type => Cell(row, type, Tall))];
        return container;
    }

    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CellsOf(Form form) =>
        PriceButtonFactory.Currencies.ToDictionary(static type => type,
            type => new PooledTemplate<RewardValueCell>($"reward {type}", parent => Cell(parent, type, form)));

    /// <summary>Adds the cell of one currency.</summary>
    static RewardValueCell Cell(SceneObject parent, CurrencyType type, Form form) =>
        Cell<RewardValueCell>(parent, type, form, Icons.Get(type.ToString().ToLowerInvariant()));

    static (Image Picture, Text Amount) Tall(SceneObject cell, Picture? icon)
    {
        cell.SetSize(CellSize.X, CellSize.Y).Rect!.SizeDelta = CellSize;
        cell.Add<BoxGraphic>(shape => shape.Style = Theme.Well);
        var picture = cell.Picture(icon, 54);
        picture.Object.PinAt(new(0.5f, 1), new(54), new(0, -6));
        var amount = cell.Text("", Theme.CardName with { Size = 17, MinSize = 9, Wraps = false });
        amount.Object.PinAt(new(0.5f, 0), new(CellSize.X - 10, 24), new(0, 6));
        return (picture, amount);
    }

    static (Image Picture, Text Amount) Flat(SceneObject cell, Picture? icon)
    {
        cell.Add<RowLayout>(static row => (row.Spacing, row.StretchesChildren, row.Alignment) = (4, false, new(0, 0.5f)));
        return (cell.Picture(icon, 24), cell.Text("", Theme.CardName with { Wraps = false }));
    }

    static T Cell<T>(SceneObject parent, CurrencyType type, Form form, Picture? icon, Action<T, Image>? configure = null) where T : RewardValueCell, new()
    {
        var cell = parent.Child("reward");
        var (picture, amount) = form(cell, icon);
        cell.Add<ScaleTransition>(PopsUp);
        return cell.Add<T>(reward =>
        {
            reward.currencyType = type;
            reward.text = amount;
            configure?.Invoke(reward, picture);
        });
    }

    static void PopsUp(ScaleTransition transition) => (transition.tweenType, transition.movementTime) = (Ease.BackOut, 0.3f);
}
