namespace Vantor.UI;

/// <summary>A label over an item in a gallery. It shows how much net worth the item adds, and shrinks where it would overlap another label.</summary>
public class ItemNetworthTooltip : Component
{
    const float LabelWidth = 96, LabelHeight = 32;

    public static readonly PooledTemplate<ItemNetworthTooltip> LabelTemplate = new("net worth", Build);

    public Text networthText = null!;

    /// <summary>The smallest scale of a label that would overlap others.</summary>
    public float minScale = 0.55f;

    ItemView? itemView;
    GalleryRoomData? roomData;

    /// <summary>The distance from the item's position to the point over which the label is shown.</summary>
    Vector3 worldOffset;
    int roomNumber;

    bool wasActive;

    /// <summary>True while the label belongs to an item. It returns to the pool when the item is gone.</summary>
    bool IsInUse { get => wasActive; set => wasActive = value; }

    static ItemNetworthTooltip Build(SceneObject parent)
    {
        var label = parent.AddChild("net worth").PinAt(Anchor.BottomLeft, size: new(LabelWidth, LabelHeight));
        label.Rect!.Pivot = new(0.5f);
        label.Add<CachedUiLayer>();
        label.AddBackground(Theme.Pill);
        label.AddIcon("net_worth", 26).PinAt(Anchor.Left, size: new(26), offset: new(4, 0));

        // to the right of the icon
        var text = label.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        text.FillParent();
        text.Rect.OffsetMin = new(30, 0);
        text.Rect.OffsetMax = new(-8, 0);
        return label.Add<ItemNetworthTooltip>(tooltip => tooltip.networthText = text);
    }

    static Dictionary<int, List<ItemNetworthTooltip>> activeTooltipsPerRoom => World.Current.GetSingleton<ActiveNetworthTooltips>().TooltipsByRoomNumber;

    public static void ClearActiveTooltips() => activeTooltipsPerRoom.Clear();

    /// <summary>Shows or hides the net worth labels of all items in a room.</summary>
    public static void ShowRoomLabels(int roomNumber, bool isShown)
    {
        if (activeTooltipsPerRoom.TryGetValue(roomNumber, out var labels))
            labels.ForEach(label => label.Object.SetActive(isShown));
    }

    /// <summary>Writes the net worth on all labels again, after an upgrade of the gallery or a change of the language.</summary>
    public static void UpdateNetworthTexts()
    {
        foreach (var labels in activeTooltipsPerRoom.Values)
            labels.ForEach(static label => label.UpdateNetworthText());
    }

    /// <summary>Shows the label over an item.</summary>
    public void Initialize(ItemView itemView, GalleryRoomData roomData)
    {
        this.itemView = itemView;
        this.roomData = roomData;
        roomNumber = roomData.roomNumber;

        // the label is at the front of the item, which faces the camera
        var itemDepth = itemView.GetCollider()?.WorldBounds.Size.Z ?? 0;
        worldOffset = new(0, 0, itemDepth / 2);
        UpdateNetworthText();
        Register();
        UpdatePosition();

        var isItemVisible = itemView.Object.IsActiveInHierarchy;
        Object.SetActive(isItemVisible);
    }

    /// <summary>Adds this label to the list of its room, by which labels find their neighbours.</summary>
    void Register()
    {
        IsInUse = true;
        if (!activeTooltipsPerRoom.TryGetValue(roomNumber, out var labels))
        {
            labels = [];
            activeTooltipsPerRoom[roomNumber] = labels;
        }

        labels.Add(this);
    }

    void UpdateNetworthText()
    {
        // buying a room replaces the data of the whole gallery, so roomData may belong to the old one
        var nwBenefit = GameData.Galleries.selectedGallery?.nwBenefit ?? 1;
        var networth = roomData!.CalculateItemNetworth(itemView!.itemData!, nwBenefit);
        networthText.Content = HelperConvertAndFormat.FormatNumber(networth, abbreviate: false);
    }

    /// <summary>Moves the label to its item on the screen, and makes it smaller if it would overlap other labels.</summary>
    public void UpdatePosition()
    {
        var screenPosition = World.Cameras.WorldToScreen(itemView!.Object.Position + worldOffset);
        Object.Position = screenPosition with { Z = 0 };

        var fullSize = Rect.Size * (Object.Parent?.WorldScale.X ?? 1);
        var scale = 1f;
        foreach (var other in activeTooltipsPerRoom[roomNumber])
        {
            var distance = Vector3.Abs(screenPosition - other.Object.Position);
            var wouldOverlap = other != this && distance.X < fullSize.X && distance.Y < fullSize.Y;
            if (!wouldOverlap)
                continue;

            // at this scale, the two labels only touch each other
            var touchingScale = MathF.Max(distance.X / fullSize.X, distance.Y / fullSize.Y);
            scale = MathF.Min(scale, touchingScale);
        }

        Object.LocalScale = new(MathF.Max(scale, minScale));
    }

    protected override void OnStep()
    {
        var hasItem = itemView.NullIfDestroyed() is not null;
        var hasRoomLabels = activeTooltipsPerRoom.ContainsKey(roomNumber);
        if (hasItem && hasRoomLabels)
            UpdatePosition();
        else if (IsInUse)
        {
            // this label isn't needed any more, and can be used for another item
            Unregister();
            Object.ReturnToPool();
        }
    }

    void Unregister()
    {
        IsInUse = false;
        if (activeTooltipsPerRoom.TryGetValue(roomNumber, out var labels))
            labels.Remove(this);
    }

    protected override void OnDestroyed() => Unregister();

    sealed class ActiveNetworthTooltips
    {
        public readonly Dictionary<int, List<ItemNetworthTooltip>> TooltipsByRoomNumber = [];
    }
}
