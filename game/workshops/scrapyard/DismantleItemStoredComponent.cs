namespace Vantor.UI;

/// <summary>
/// A cell for one kind of vehicle part. It shows how many parts of this kind have come off the dismantled vehicle, and a button that collects them.
/// </summary>
public class DismantleItemStoredComponent : Component
{
    const float PictureSize = 72;

    public static readonly Vector2 CellSize = new(132, 158);

    public ButtonUI collectBt = null!;
    public Image picture = null!;
    public Text nameText = null!, amountText = null!;

    Action<DismantleItemStoredComponent> collectCallback = null!;

    /// <summary>
    /// How many parts of this kind have come off the vehicle and aren't collected yet, how many of them are still flying to this cell, and how many it shows.
    /// </summary>
    int collectableCount, flyingCount, shownCount;

    string itemConfigId = "";

    public string GetItemConfigId => itemConfigId;

    public string ItemConfigId => GetItemConfigId;

    /// <summary>Builds a cell with the part's picture and amount at the top, and below them the name and the button.</summary>
    public static DismantleItemStoredComponent Build(SceneObject parent, Action<DismantleItemStoredComponent> onCollect)
    {
        const float buttonBottom = 10, buttonHeight = 46, nameBottom = buttonBottom + buttonHeight + 2;
        var buttonWidth = CellSize.X - 20;
        var root = parent.AddCard(Theme.NeutralEdge, CellSize, name: "part");
        return root.Add<DismantleItemStoredComponent>(cell =>
        {
            cell.collectCallback = onCollect;

            // the picture is a little to the left, because the amount is beside it
            cell.picture = root.AddEmptyPicture(PictureSize);
            cell.picture.PinAt(Anchor.Top, size: new(PictureSize), offset: new(-20, -5));

            cell.amountText = root.AddEmptyText(Theme.Number with { FontSize = 24 });
            cell.amountText.PinAt(Anchor.TopRight, size: new(40, 34), offset: new(-4, -22));

            cell.nameText = root.AddEmptyText(Theme.Label with { FontSize = 13, MinFontSize = 10, Align = TextAlign.Centre });
            cell.nameText.PinAt(Anchor.Bottom, size: new(CellSize.X - 12, 20), offset: new(0, nameBottom));

            cell.collectBt = root.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.Dismantling, "take_parts"), width: buttonWidth, height: buttonHeight, name: "take");
            cell.collectBt.PinAt(Anchor.Bottom, size: new(buttonWidth, buttonHeight), offset: new(0, buttonBottom));
            cell.collectBt.SetAction(cell.CollectItem);
        });
    }

    /// <summary>Shows the picture and name of another kind of part. Its amount is unknown until ShowCollectableCount is called.</summary>
    public void Fill(ItemData item)
    {
        itemConfigId = item.id;
        picture.Picture = Icons.GetModelPicture(item.id);
        nameText.Localize(new(TextTables.Items, item.id));
        collectableCount = 0;
        flyingCount = 0;
        shownCount = 0;
    }

    /// <summary>Registers a part that is flying to this cell. The cell counts the part when it arrives.</summary>
    public void AddArrivingPart() => flyingCount++;

    /// <summary>Adds a part to the displayed amount when it has reached the cell.</summary>
    public void CountArrivedPart()
    {
        flyingCount = Math.Max(0, flyingCount - 1);
        if (!IsDestroyed)
            ShowCollectableCount(collectableCount);
    }

    /// <summary>Updates the amount and the button. Parts that are still flying to this cell aren't counted yet.</summary>
    /// <param name="collectable">The number of parts of this kind that the player can collect, including those that are still flying.</param>
    public void ShowCollectableCount(int collectable) => UpdateUpdatable(collectable);

    public void UpdateUpdatable(int collectable)
    {
        collectableCount = collectable;
        ShowArrivedCount(Math.Max(0, collectable - flyingCount));
    }

    /// <summary>Shows how many parts have arrived in this cell, and lets the player collect them if there are any.</summary>
    void ShowArrivedCount(int arrivedCount)
    {
        // when a part arrives, the picture becomes larger for a moment
        if (arrivedCount > shownCount)
        {
            picture.Object.LocalScale = new(1.5f);
            picture.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
        }

        shownCount = arrivedCount;
        var canCollect = arrivedCount > 0;
        amountText.Content = $"×{arrivedCount}";
        amountText.Tint = Colour.White.WithAlpha(canCollect ? 1 : 0.45f);
        collectBt.SetInteractable(canCollect);
    }

    void CollectItem()
    {
        if (GameData.Inventory.HasSpace())
            collectCallback(this);
        else
            InventoryFullPopup.Open();
    }
}
