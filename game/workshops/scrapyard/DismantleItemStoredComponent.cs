namespace Vantor.UI;

/// <summary>A cell for one kind of part. It shows how many of them have come off the frame, and has a button that collects them.</summary>
public class DismantleItemStoredComponent : Component
{
    const float PictureSize = 72;

    public static readonly Vector2 Size = new(132, 158);

    public ButtonUI collectBt = null!;
    public Image picture = null!;
    public Text nameText = null!, amountText = null!;

    Action<DismantleItemStoredComponent> collect = null!;
    int collectable, arriving, shown;

    public string GetItemConfigId { get; private set; } = "";

    public static DismantleItemStoredComponent Build(SceneObject parent, Action<DismantleItemStoredComponent> onCollect)
    {
        var root = parent.Card(Theme.QuietEdge, Size, name: "part");
        return root.Add<DismantleItemStoredComponent>(cell =>
        {
            cell.collect = onCollect;
            cell.picture = root.Picture(null, PictureSize);
            cell.picture.Object.PinAt(new(0.5f, 1), new(PictureSize), new(-20, -5));
            cell.amountText = root.Text("", Theme.Number with { Size = 24 });
            cell.amountText.Object.PinAt(new(1, 1), new(40, 34), new(-4, -22));
            cell.nameText = root.Text("", Theme.Label with { Size = 13, MinSize = 10, Align = TextAlign.Centre });
            cell.nameText.Object.PinAt(new(0.5f, 0), new(Size.X - 12, 20), new(0, 58));
            cell.collectBt = root.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Dismantle, "take_parts"), width: Size.X - 20, height: 46, name: "take");
            cell.collectBt.Object.PinAt(new(0.5f, 0), new(Size.X - 20, 46), new(0, 10));
            cell.collectBt.SetAction(cell.CollectItem);
        });
    }

    public void Fill(ItemData item)
    {
        GetItemConfigId = item.id;
        picture.Picture = Icons.Portrait(item.id);
        nameText.Localized(new(Texts.Items, item.id));
        (collectable, arriving, shown) = (0, 0, 0);
    }

    /// <summary>Registers a part that is flying to this cell. The cell counts the part when it arrives.</summary>
    public void AddArrivingPart() => arriving++;

    public void CountArrivedPart()
    {
        arriving = Math.Max(0, arriving - 1);
        if (!IsDestroyed)
            UpdateUpdatable(collectable);
    }

    /// <param name="collectable">The number of parts that have come off, including those that are still flying to the cell.</param>
    public void UpdateUpdatable(int collectable)
    {
        this.collectable = collectable;
        var amount = Math.Max(0, collectable - arriving);
        if (amount > shown)
        {
            picture.Object.LocalScale = new(1.5f);
            picture.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut);
        }
        shown = amount;
        amountText.Content = $"×{amount}";
        amountText.Tint = new Colour(1, 1, 1, amount > 0 ? 1 : 0.45f);
        collectBt.SetInteractable(amount > 0);
    }

    void CollectItem()
    {
        if (DataContainers.Get<RuntimePlayerInventoryScriptable>().Data.HasSpace())
            collect(this);
        else
            InventoryFullPopup.Open();
    }
}
