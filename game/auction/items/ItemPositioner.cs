namespace Vantor;

/// <summary>Places the items of a storage unit on its floor or on top of flat items. If there isn't enough space, all items become smaller.</summary>
public class ItemPositioner
{
    const string TOP_SPACE = "TopSpace";
    const int MaxTriesByRun = 100, MaxTriesByNarrowRun = 12, MaxTriesByItem = 60, MaxIterationsPerFrame = 1000;
    const float ScaleDecrement = 0.05f, SizeEffectOnScale = 10, FtueScore = 100_000;

    readonly List<ItemPlacement> items, boxedItems;
    readonly List<ItemView> removed = [];
    readonly SceneObject auctionSpace;
    readonly List<(Box3 Space, float Area)> spaces = [];
    readonly Func<bool>? enlargeAreas;
    float currentScale = 1;
    int tryCount;

    /// <summary>True if the last search has found a position for every item.</summary>
    bool isPlaced;

    /// <param name="tryEnlargeAreas">Enlarges the areas on which items may stand. Returns false if they can't grow any more; only then do the items become
    /// smaller.</param>
    public ItemPositioner(List<ItemView> items, SceneObject auctionSpace, List<ItemView> boxedItems, Func<bool>? tryEnlargeAreas = null)
    {
        this.auctionSpace = auctionSpace;
        this.enlargeAreas = tryEnlargeAreas;
        this.items = items.ConvertAll(MeasureItem);
        this.boxedItems = boxedItems.ConvertAll(MeasureItem);
        this.items.Sort(static (first, second) => GetPriority(second).CompareTo(GetPriority(first)));
    }

    /// <summary>The worthless items that were removed because there was no space for them.</summary>
    public IReadOnlyList<ItemView> removedItems => removed;

    static float GetPriority(ItemPlacement item) => item.FloorArea + (item.View.ftueItem ? FtueScore : 0);

    static ItemPlacement MeasureItem(ItemView view)
    {
        var position = view.Object.Position;
        var measures = new ItemPlacement(view) { OriginalScale = view.Object.LocalScale };
        if (view.GetCollider() is { } collider)
            measures.UnscaledBounds = MoveBox(collider.WorldBounds, -position);
        if (view.Object.Find(TOP_SPACE)?.Get<BoxCollider>() is { } top)
            measures.TopSurfaceBounds = MoveBox(top.WorldBounds, -position);
        measures.FloorArea = measures.UnscaledBounds.Size.X * measures.UnscaledBounds.Size.Z;
        return measures;
    }

    static Box3 MoveBox(in Box3 box, Vector3 offset) => new(box.Min + offset, box.Max + offset);

    /// <summary>Returns the bounds of an area on which items may stand, in the coordinates of the area's object.</summary>
    public static Box3 GetAuctionSpaceColliderBounds(BoxCollider space) => space.LocalBounds;

    List<BoxCollider> FindItemAreas()
    {
        var areas = auctionSpace.GetAllInBranch<BoxCollider>(withInactive: true).FindAll(static area => area.Object.Layer == (int)LayerType.AUCTION_SPACE);
        var firstArea = areas[0].Object;
        foreach (var item in items.Concat(boxedItems))
            item.View.Object.SetParent(firstArea, keepWorld: false);
        return areas;
    }

    /// <summary>Finds a position for each item. A long search takes several frames.</summary>
    public IEnumerator PositionItemsSmartly()
    {
        var areas = FindItemAreas();
        ReadAreas(areas);
        var isNarrow = enlargeAreas is not null;
        while (currentScale > ScaleDecrement)
        {
            AdjustScaleForAllItems();
            PositionFTUEItem();
            yield return PlaceAllItems(isNarrow ? MaxTriesByNarrowRun : MaxTriesByRun);
            if (isPlaced)
                break;
            if (isNarrow)
            {
                isNarrow = enlargeAreas!();
                ReadAreas(areas);
            }
            else if (!RemoveTrash())
                currentScale -= ScaleDecrement;
        }

        ApplyPositions();
        if (!isPlaced)
            Log.Error("Failed to position items after max tries, something is wrong with this auction.");
        Log.Info($"Positioned {items.Count} items at scale {currentScale:0.##} after {tryCount} tries; removed {removed.Count}");
    }

    /// <summary>Tries to place all items, and starts again as soon as one of them doesn't fit.</summary>
    IEnumerator PlaceAllItems(int maxRuns)
    {
        for (var run = 0; run < maxRuns && !isPlaced; run++)
        {
            isPlaced = true;
            for (var index = 0; index < items.Count && isPlaced; index++)
            {
                items[index].View.ResetStack();
                if (!items[index].View.ftueItem)
                    yield return PlaceItem(index);
            }
        }
    }

    IEnumerator PlaceItem(int index)
    {
        isPlaced = false;
        for (var attempt = 0; attempt < MaxTriesByItem && !isPlaced; attempt++)
        {
            if (++tryCount % MaxIterationsPerFrame == 0)
                yield return WaitEndOfFrame.Instance;
            isPlaced = TryPlaceItem(index);
        }
    }

    void ReadAreas(List<BoxCollider> areas)
    {
        spaces.Clear();
        foreach (var area in areas)
            spaces.Add((GetAuctionSpaceColliderBounds(area), area.Size.X * area.Size.Z));
    }

    /// <summary>Puts all items into the middle of the first area on which items may stand.</summary>
    public IEnumerator PositionItemsAtCenter()
    {
        var space = GetAuctionSpaceColliderBounds(FindItemAreas()[0]);
        foreach (var item in items)
        {
            PutOnFloor(item, space.Centre.X, space.Min.Y, space.Centre.Z);
            item.View.Object.LocalPosition = item.Position;
        }

        foreach (var item in items.Concat(boxedItems))
            item.View.positioned = true;
        yield break;
    }

    bool TryPlaceItem(int index)
    {
        var item = items[index];
        item.View.RemoveSelfFromStack();
        var space = RandomUtils.GetRandomFromDistribution(spaces);
        var (x, z) = ChoosePosition(item, space);
        PutOnFloor(item, x, space.Min.Y, z);
        var spaceSize = space.Size;
        var size = item.PlacedBounds.Size;
        return spaceSize.X >= size.X && spaceSize.Y >= size.Y && spaceSize.Z >= size.Z && HandleCollisions(index, space);
    }

    static (float X, float Z) ChoosePosition(ItemPlacement item, in Box3 region)
    {
        var itemBounds = item.ScaledBounds;
        var random = World.Current.Random;
        return (float.Lerp(region.Min.X - itemBounds.Min.X, region.Max.X - itemBounds.Max.X, random.NextSingle()),
            float.Lerp(region.Min.Z - itemBounds.Min.Z, region.Max.Z - itemBounds.Max.Z, random.NextSingle()));
    }

    static void PutOnFloor(ItemPlacement item, float x, float y, float z) => item.Position = new(x, y - item.ScaledBounds.Min.Y, z);

    /// <summary>
    /// Checks whether an item touches another one. If it does, tries to put it on top of the other one. Returns false if this isn't possible.
    /// </summary>
    bool HandleCollisions(int index, in Box3 space)
    {
        var item = items[index];
        for (var other = 0; other < index; other++)
        {
            var below = items[other];
            if (!DoOverlap(item.PlacedBounds, below.PlacedBounds))
                continue;
            var size = item.PlacedBounds.Size;
            var top = below.PlacedTopSurfaceBounds;
            if (size.X > top.Size.X || size.Z > top.Size.Z)
                return false;

            var (x, z) = ChoosePosition(item, top);
            PutOnFloor(item, x, top.Min.Y, z);
            if (item.PlacedBounds.Max.Y > space.Max.Y)
                return false;

            below.View.AddItemToStack(item.View);
        }

        return true;
    }

    static bool DoOverlap(in Box3 first, in Box3 second) =>
        first.Min.X <= second.Max.X && first.Max.X >= second.Min.X && first.Min.Y < second.Max.Y
        && first.Max.Y > second.Min.Y && first.Min.Z <= second.Max.Z && first.Max.Z >= second.Min.Z;

    /// <summary>Moves the item that the current tutorial explains to the front of the storage unit.</summary>
    void PositionFTUEItem()
    {
        if (items.Find(static item => item.View.ftueItem) is not { } item)
            return;
        var space = spaces.MaxBy(static space => space.Space.Size.LengthSquared()).Space;
        PutOnFloor(item, space.Centre.X, space.Min.Y, space.Max.Z - item.ScaledBounds.Max.Z);
    }

    bool RemoveTrash()
    {
        var index = items.FindIndex(static item => item.View.itemData is { isTrash: true });
        if (index < 0)
            return false;

        var view = items[index].View;
        view.positioned = true;
        view.ResetStack();
        view.RemoveSelfFromStack();
        items.RemoveAt(index);
        removed.Add(view);
        view.Object.Destroy();
        return true;
    }

    /// <summary>Scales all items. Large ones shrink more than small ones.</summary>
    void AdjustScaleForAllItems()
    {
        foreach (var item in items.Concat(boxedItems))
        {
            var area = item.FloorArea * SizeEffectOnScale;
            item.ScaleFactor = area > 0.01f ? (MathF.Pow(area + 1, currentScale) - 1) / area : currentScale;
            item.View.Object.LocalScale = item.OriginalScale * item.ScaleFactor;
        }
    }

    void ApplyPositions()
    {
        foreach (var item in items)
            item.View.Object.LocalPosition = item.Position;
        foreach (var item in boxedItems)
        {
            if (items.Find(other => other.View == item.View.box) is { } box)
                PutOnFloor(item, box.Position.X, box.PlacedBounds.Min.Y, box.Position.Z);
            item.View.Object.LocalPosition = item.Position;
            item.View.SetVisibility(visible: false, rendererOnly: false);
        }

        foreach (var item in items.Concat(boxedItems))
            item.View.positioned = true;
    }

    /// <summary>Stores the bounds of an item, relative to the item's position, and the new position that was found for the item.</summary>
    sealed class ItemPlacement(ItemView view)
    {
        public readonly ItemView View = view;
        public Box3 UnscaledBounds, TopSurfaceBounds;
        public Vector3 OriginalScale, Position;
        public float FloorArea, ScaleFactor = 1;

        public Box3 ScaledBounds => new(UnscaledBounds.Min * ScaleFactor, UnscaledBounds.Max * ScaleFactor);

        public Box3 PlacedBounds => UnscaledBounds.Size == default ? new(Position, Position)
            : new(UnscaledBounds.Min * ScaleFactor + Position, UnscaledBounds.Max * ScaleFactor + Position);

        public Box3 PlacedTopSurfaceBounds => new(TopSurfaceBounds.Min * ScaleFactor + Position, TopSurfaceBounds.Max * ScaleFactor + Position);
    }
}
