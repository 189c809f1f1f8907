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
    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CreateAllTemplates(CellLayout addContent) => new(CreateCurrencyTemplates(addContent))
    {
        [CurrencyType.MYSTERY_BOX] = new("reward box", parent => AddMysteryBoxCell(parent, addContent)),
        [CurrencyType.SKIN] = new("reward skin", parent => AddSkinCell(parent, addContent)),
        [CurrencyType.ITEM] = new("reward item", parent => AddCellWithItem(parent, addContent)),
    };

    static RewardValueCellMysteryBox AddMysteryBoxCell(SceneObject parent, CellLayout addContent) =>
        AddCell<RewardValueCellMysteryBox>(parent, CurrencyType.MYSTERY_BOX, addContent, icon: null,
            static (cell, picture) => cell.mystertBoxIcon = picture);

    static RewardValueCellSkin AddSkinCell(SceneObject parent, CellLayout addContent) =>
        AddCell<RewardValueCellSkin>(parent, CurrencyType.SKIN, addContent, icon: null, static (cell, picture) =>
        {
            cell.skinIcon = picture;

            // a player gets only one of each skin, so its name replaces the amount
            cell.skinNameText = cell.text;
            cell.text = null;
        });

    static RewardValueCellWithItem AddCellWithItem(SceneObject parent, CellLayout addContent) =>
        AddCell<RewardValueCellWithItem>(parent, CurrencyType.ITEM, addContent, icon: null, static (cell, picture) =>
        {
            cell.itemCard = cell.Object.Add<UIItemCard>(card => card.itemIcon = picture);
            cell.Object.Add<Button>(button => button.Clicked.Add(cell.TriggerItemInfo));
        });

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
    /// <param name="cellScale">The size of the cells, as a multiple of <see cref="CellSize"/>.</param>
    public static SceneObject AddRewardCells(this SceneObject parent, float rowWidth, float cellScale, out RewardValueCell[] cells)
    {
        var container = parent.AddChild("amounts").SetSize(rowWidth, CellSize.Y * cellScale);

        // the row is built in its normal size, and then scaled until it fills the container
        var row = container.AddRow(spacing: Theme.SpacingS, name: "cells");
        row.PinAt(Anchor.Centre, size: new(rowWidth / cellScale, CellSize.Y));
        row.LocalScale = new(cellScale);
        row.AlignChildren(Anchor.Centre);

        var currencies = PriceButtonFactory.AllCurrencies;
        cells = new RewardValueCell[currencies.Length];
        for (var index = 0; index < cells.Length; index++)
            cells[index] = AddCell(row, currencies[index], AddTallContent);
        return container;
    }

    static Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> CreateCurrencyTemplates(CellLayout addContent)
    {
        var templates = new Dictionary<CurrencyType, PooledTemplate<RewardValueCell>>();
        foreach (var type in PriceButtonFactory.AllCurrencies)
            templates.Add(type, new($"reward {type}", parent => AddCell(parent, type, addContent)));
        return templates;
    }

    /// <summary>Adds the cell of one currency.</summary>
    static RewardValueCell AddCell(SceneObject parent, CurrencyType type, CellLayout addContent) =>
        AddCell<RewardValueCell>(parent, type, addContent, Icons.Get(type.ToString().ToLowerInvariant()));

    /// <summary>The picture stands above the amount, on a background.</summary>
    static (Image Picture, Text Amount) AddTallContent(SceneObject cell, Picture? icon)
    {
        cell.SetFixedSize(CellSize.X, CellSize.Y);
        cell.Add<BoxGraphic>(shape => shape.Style = Theme.SunkenArea);
        var picture = cell.AddPicture(icon, 54);
        picture.PinAt(Anchor.Top, size: new(54), offset: new(0, -6));
        var amount = cell.AddEmptyText(Theme.CardName with { FontSize = 17, MinFontSize = 9, Wraps = false });
        amount.PinAt(Anchor.Bottom, size: new(CellSize.X - 10, 24), offset: new(0, 6));
        return (picture, amount);
    }

    /// <summary>The picture stands before the amount, as in a line of text.</summary>
    static (Image Picture, Text Amount) AddFlatContent(SceneObject cell, Picture? icon)
    {
        cell.Add<RowLayout>(static row =>
        {
            row.Spacing = 4;
            row.StretchesChildrenOnCrossAxis = false;
            row.Alignment = Anchor.Left;
        });
        var picture = cell.AddPicture(icon, 24);
        var amount = cell.AddEmptyText(Theme.CardName with { Wraps = false });
        return (picture, amount);
    }

    /// <summary>Adds a cell for one type of reward.</summary>
    /// <param name="icon">The picture in the cell. Null if it depends on the reward.</param>
    /// <param name="configure">Sets the fields of a derived class. Gets the cell and its picture.</param>
    static T AddCell<T>(SceneObject parent, CurrencyType type, CellLayout addContent, Picture? icon, Action<T, Image>? configure = null)
        where T : RewardValueCell, new()
    {
        var cell = parent.AddChild("reward");
        var (picture, amount) = addContent(cell, icon);
        cell.Add<ScaleTransition>(SetPopUpAnimation);
        return cell.Add<T>(reward =>
        {
            reward.currencyType = type;
            reward.text = amount;
            configure?.Invoke(reward, picture);
        });
    }

    static void SetPopUpAnimation(ScaleTransition transition)
    {
        transition.tweenType = Ease.BackOut;
        transition.movementTime = 0.3f;
    }
}
