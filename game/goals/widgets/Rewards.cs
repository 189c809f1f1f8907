namespace Vantor.UI.Kit;

/// <summary>Things that a player gets.</summary>
public static class Rewards
{
    static readonly Vector2 cellSize = new(84, 92);

    /// <summary>All that a player gets and pays with.</summary>
    public static readonly CurrencyType[] Currencies =
    [
        CurrencyType.SC, CurrencyType.HC, CurrencyType.ENERGY, CurrencyType.EXPERIENCE, CurrencyType.NET_WORTH, CurrencyType.BUS_TICKET, CurrencyType.SOCIAL_COIN,
        CurrencyType.TOOL, CurrencyType.GLASS, CurrencyType.GEAR, CurrencyType.BRICK, CurrencyType.SLAB, CurrencyType.CEMENT, CurrencyType.SEASONPOINTS,
        CurrencyType.POWER_UP_KICK, CurrencyType.POWER_UP_CALCULATOR, CurrencyType.POWER_UP_WALLET,
    ];

    /// <summary>A cell for each currency, to be filled with an amount.</summary>
    public static readonly Dictionary<CurrencyType, Template<RewardValueCell>> Cells = Currencies.ToDictionary(static type => type, static type => new Template<RewardValueCell>($"reward {type}", parent => Cell(parent, type)));

    static readonly Template<Component> plus = new("plus", static parent =>
    {
        var sign = parent.Text("+", Theme.Number with { Colour = Theme.InkSoft });
        sign.Object.Add<ScaleTransition>(PopsUp);
        return sign;
    });

    /// <summary>Rewards side by side, with a sign between them where they belong together.</summary>
    public static RewardsGridView RewardsGrid(this SceneObject parent, bool hasPlus = false)
    {
        var row = parent.Row(null, Theme.Space, name: "rewards").Sized(height: cellSize.Y);
        row.Get<RowGroup>()!.Stretches = false;
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        return row.Add<RewardsGridView>(grid =>
        {
            grid.content = row;
            grid.cellTemplates = Cells;
            grid.plusPrefab = hasPlus ? plus : null;
        });
    }

    /// <summary>A cell for each currency, of which those are shown that got an amount.</summary>
    public static SceneObject RewardCells(this SceneObject parent, float width, float scale, out RewardValueCell[] cells)
    {
        var home = parent.Child("amounts").Sized(width, cellSize.Y * scale);
        var row = home.Row(null, Theme.Space, name: "cells").Pinned(new(0.5f), new(width / scale, cellSize.Y));
        row.LocalScale = new(scale);
        row.Get<RowGroup>()!.Stretches = false;
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        cells = [.. Currencies.Select(type => Cell(row, type))];
        return home;
    }

    /// <summary>One amount of a currency.</summary>
    static RewardValueCell Cell(SceneObject parent, CurrencyType type)
    {
        var cell = parent.Child("reward").Sized(cellSize.X, cellSize.Y);
        cell.Rect!.SizeDelta = cellSize;
        cell.Add<Shape>(shape => shape.Style = Theme.Well);
        cell.Icon(type.ToString().ToLowerInvariant()).Object.Pinned(new(0.5f, 1), new(54), new(0, -6));
        var amount = cell.Text("", Theme.CardName with { Size = 17, Wraps = false });
        amount.Object.Pinned(new(0.5f, 0), new(cellSize.X - 10, 24), new(0, 6));
        cell.Add<ScaleTransition>(PopsUp);
        return cell.Add<RewardValueCell>(reward =>
        {
            reward.currencyType = type;
            reward.text = amount;
        });
    }

    static void PopsUp(ScaleTransition transition) => (transition.tweenType, transition.movementTime) = (Ease.BackOut, 0.3f);
}
