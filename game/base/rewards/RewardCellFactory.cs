namespace Vantor.UI.Kit;

/// <summary>Creates interface elements that show rewards, such as a cell with a picture and an amount.</summary>
public static class RewardCellFactory
{
    /// <summary>The size of one cell.</summary>
    public static readonly Vector2 CellSize = new(84, 92);

    /// <summary>The templates of the cells that show rewards, by currency.</summary>
    public static readonly Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CellTemplates = CreateCurrencyTemplates(AddTallContent);

    static readonly Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> allCellTemplates = CreateAllTemplates(AddTallContent),
        flatCellTemplates = CreateAllTemplates(AddFlatContent);

    /// <summary>Adds the picture and the amount of a reward to a cell.</summary>
    delegate (Image Picture, Text Amount) CellLayout(SceneObject cell, Picture? icon);

    /// <summary>Returns the templates for all currencies, and for mystery boxes, skins and items.</summary>
    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CreateAllTemplates(CellLayout form) => new(CreateCurrencyTemplates(form))
    {
        [CurrencyType.MYSTERY_BOX] = new("reward box",
            parent => AddCell<RewardValueCellMysteryBox>(parent, CurrencyType.MYSTERY_BOX, form, null,
                static (cell, picture) => cell.mystertBoxIcon = picture)),
        [CurrencyType.SKIN] = new("reward skin", parent => AddCell<RewardValueCellSkin>(parent, CurrencyType.SKIN, form, null, static (cell, picture) =>
        {
            cell.skinIcon = picture;
            // a player gets only one of each skin, so its name replaces the amount
            cell.skinNameText = cell.text;
            cell.text = null;
        })),
        [CurrencyType.ITEM] = new("reward item", parent => AddCell<RewardValueCellWithItem>(parent, CurrencyType.ITEM, form, null, static (cell, picture) =>
        {
            cell.itemCard = cell.Object.Add<UIItemCard>(card => card.itemIcon = picture);
            cell.Object.Add<Button>(button => button.Clicked.Add(cell.TriggerItemInfo));
        })),
    };

    static readonly PooledTemplate<Component> plusTemplate = new("plus", static parent =>
    {
        var sign = parent.AddText("+", Theme.Number with { Colour = Theme.MutedBrown });
        sign.Object.Add<ScaleTransition>(SetPopUpAnimation);
        return sign;
    });

    /// <summary>Adds a row of rewards, optionally with a plus sign between them.</summary>
    public static RewardsGridView AddRewardsGrid(this SceneObject parent, bool hasPlusSigns = false)
    {
        var row = parent.AddRow(spacing: Theme.SpacingS, name: "rewards").SetSize(height: CellSize.Y);
        row.AlignChildren(Anchor.Centre);
        return row.Add<RewardsGridView>(grid =>
        {
            grid.content = row;
            grid.cellTemplates = allCellTemplates;
            grid.plusPrefab = hasPlusSigns ? plusTemplate : null;
        });
    }

    /// <summary>Adds a line of small rewards that fits into a text. Each picture stands before its amount.</summary>
    public static RewardsGridView AddSmallRewardsGrid(this SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "rewards").AlignChildren(Anchor.Right);
        return row.Add<RewardsGridView>(grid =>
        {
            grid.content = row;
            grid.cellTemplates = flatCellTemplates;
        });
    }

    /// <summary>Adds a row with a cell for each currency. The caller must hide the cells without an amount.</summary>
    public static SceneObject AddRewardCells(this SceneObject parent, float rowWidth, float cellScale, out RewardValueCell[] cells)
    {
        var container = parent.AddChild("amounts").SetSize(rowWidth, CellSize.Y * cellScale);
        var row = container.AddRow(spacing: Theme.SpacingS, name: "cells").PinAt(Anchor.Centre, size: new(rowWidth / cellScale, CellSize.Y));
        row.LocalScale = new(cellScale);
        row.AlignChildren(Anchor.Centre);
        cells = [.. PriceButtonFactory.AllCurrencies.Select(type => AddCell(row, type, AddTallContent))];
        return container;
    }

    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CreateCurrencyTemplates(CellLayout form) =>
        PriceButtonFactory.AllCurrencies.ToDictionary(static type => type,
            type => new PooledTemplate<RewardValueCell>($"reward {type}", parent => AddCell(parent, type, form)));

    /// <summary>Adds the cell of one currency.</summary>
    static RewardValueCell AddCell(SceneObject parent, CurrencyType type, CellLayout form) =>
        AddCell<RewardValueCell>(parent, type, form, Icons.Get(type.ToString().ToLowerInvariant()));

    static (Image Picture, Text Amount) AddTallContent(SceneObject cell, Picture? icon)
    {
        cell.SetSize(CellSize.X, CellSize.Y).Rect!.SizeDelta = CellSize;
        cell.Add<BoxGraphic>(shape => shape.Style = Theme.SunkenArea);
        var picture = cell.AddPicture(icon, 54);
        picture.PinAt(Anchor.Top, size: new(54), offset: new(0, -6));
        var amount = cell.AddEmptyText(Theme.CardName with { FontSize = 17, MinFontSize = 9, Wraps = false });
        amount.PinAt(Anchor.Bottom, size: new(CellSize.X - 10, 24), offset: new(0, 6));
        return (picture, amount);
    }

    static (Image Picture, Text Amount) AddFlatContent(SceneObject cell, Picture? icon)
    {
        cell.Add<RowLayout>(static row => (row.Spacing, row.StretchesChildrenOnCrossAxis, row.Alignment) = (4, false, new(0, 0.5f)));
        return (cell.AddPicture(icon, 24), cell.AddEmptyText(Theme.CardName with { Wraps = false }));
    }

    static T AddCell<T>(SceneObject parent, CurrencyType type, CellLayout form, Picture? icon, Action<T, Image>? configure = null)
        where T : RewardValueCell, new()
    {
        var cell = parent.AddChild("reward");
        var (picture, amount) = form(cell, icon);
        cell.Add<ScaleTransition>(SetPopUpAnimation);
        return cell.Add<T>(reward =>
        {
            reward.currencyType = type;
            reward.text = amount;
            configure?.Invoke(reward, picture);
        });
    }

    static void SetPopUpAnimation(ScaleTransition transition) => (transition.tweenType, transition.movementTime) = (Ease.BackOut, 0.3f);
}
