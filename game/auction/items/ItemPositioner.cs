namespace Vantor;

/// <summary>Places the items of a storage unit on its floor or on top of flat items. If there isn't enough space, all items become smaller.</summary>
public partial class ItemPositioner
{
    const string TOP_SPACE = "TopSpace";

    /// <summary>How often the search for the positions of all items begins anew before the items get more space or become smaller.</summary>
    const int MaxRuns = 100;

    /// <summary>The same number for the time while the areas for the items can still grow.</summary>
    const int MaxRunsBeforeEnlarging = 12;

    const int MaxTriesByItem = 60, MaxTriesPerFrame = 1000;
    const float ScaleDecrement = 0.05f, MinScale = 0.05f, SizeEffectOnScale = 10;

    /// <summary>The smallest distance between items that stand side by side, in metres. Without it, two items of the same colour look like one.</summary>
    const float GapBetweenItems = 0.05f;

    /// <summary>High and slim items, such as a ladder, only stand on the floor. They are higher than this, in metres, and higher than they are wide by more
    /// than this factor.</summary>
    const float MaxSlimItemHeight = 0.5f, MaxHeightToWidth = 1.15f;

    /// <summary>The fraction of the free space on top of an item that stays free on each side, so that nothing stands at the edge.</summary>
    const float FreeEdgeFraction = 0.25f;

    /// <summary>The priority of the item that a tutorial explains. It is higher than that of any other item.</summary>
    const float TutorialItemPriority = 100_000;

    readonly List<ItemPlacement> items, boxedItems;
    readonly List<ItemView> removed = [];
    readonly SceneObject auctionSpace;

    /// <summary>The areas on which items may stand. Larger ones are chosen more often.</summary>
    readonly List<(Box3 Bounds, float Weight)> areas = [];
    readonly Func<bool>? enlargeAreas;
    bool canEnlargeAreas;
    float currentScale = 1;
    int tryCount;

    /// <summary>The result of <see cref="TryPlaceAllItems"/>: true if it has found a place for each item. The search takes several frames, so the method can't
    /// return this.</summary>
    bool areAllPlaced;

    /// <summary>The result of <see cref="TryPlaceItem"/>.</summary>
    bool isItemPlaced;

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

    /// <summary>Returns a number that is higher the earlier an item should be placed. Large items come before small ones.</summary>
    static float GetPriority(ItemPlacement item) => item.FloorArea + (item.View.ftueItem ? TutorialItemPriority : 0);

    /// <summary>Measures an item and the area on top of it. Both are stored relative to the item's position.</summary>
    static ItemPlacement MeasureItem(ItemView view)
    {
        var itemPosition = view.Object.Position;
        var placement = new ItemPlacement(view) { OriginalScale = view.Object.LocalScale };

        var collider = view.GetCollider();
        if (collider is not null)
            placement.UnscaledBounds = GetRelativeBox(collider.WorldBounds, itemPosition);

        // only flat items have an area on which other items can stand
        var topSurface = view.Object.Find(TOP_SPACE)?.Get<BoxCollider>();
        if (topSurface is not null)
            placement.TopSurfaceBounds = GetRelativeBox(topSurface.WorldBounds, itemPosition);

        var size = placement.UnscaledBounds.Size;
        placement.FloorArea = size.X * size.Z;
        return placement;
    }

    static Box3 GetRelativeBox(in Box3 box, Vector3 origin) => new(box.Min - origin, box.Max - origin);

    /// <summary>Returns the bounds of an area on which items may stand, in the coordinates of the area's object.</summary>
    public static Box3 GetAuctionSpaceColliderBounds(BoxCollider space) => space.LocalBounds;

    /// <summary>Returns the areas on which items may stand. Makes all items children of the first one, so that their positions are relative to it.</summary>
    List<BoxCollider> AttachItemsAndGetAreaColliders()
    {
        var colliders = auctionSpace.GetAllInBranch<BoxCollider>(withInactive: true);
        var areaColliders = colliders.FindAll(static collider => collider.Object.Layer == (int)LayerType.AUCTION_SPACE);
        var firstArea = areaColliders[0].Object;
        foreach (var item in items.Concat(boxedItems))
            item.View.Object.SetParent(firstArea, keepWorld: false);
        return areaColliders;
    }

    /// <summary>Finds a position for each item. Makes more space until all of them fit. A long search takes several frames.</summary>
    public IEnumerator PositionItemsSmartly()
    {
        var areaColliders = AttachItemsAndGetAreaColliders();
        MeasureAreas(areaColliders);
        canEnlargeAreas = enlargeAreas is not null;
        while (currentScale > MinScale)
        {
            AdjustScaleForAllItems();
            PositionFTUEItem(); // the item that the current tutorial explains
            yield return PlaceAllItems(canEnlargeAreas ? MaxRunsBeforeEnlarging : MaxRuns);
            if (areAllPlaced)
                break;

            EnlargeAreasOrShrinkItems(areaColliders);
        }

        if (areAllPlaced)
            MoveItemsOutFromBehindOthers();
        ApplyPositions();
        LogResult();
    }

    /// <summary>Enlarges the areas as long as they can grow. Then removes a worthless item with each call, and when none is left, shrinks all items.</summary>
    void EnlargeAreasOrShrinkItems(List<BoxCollider> areaColliders)
    {
        if (canEnlargeAreas)
        {
            canEnlargeAreas = enlargeAreas!();
            MeasureAreas(areaColliders);
            return;
        }

        var hasRemovedItem = RemoveTrash();
        if (!hasRemovedItem)
            currentScale -= ScaleDecrement;
    }

    void LogResult()
    {
        if (!areAllPlaced)
            Log.Error("Failed to position items after max tries, something is wrong with this auction.");
        Log.Info($"Positioned {items.Count} items at scale {currentScale:0.##} after {tryCount} tries; removed {removed.Count}");
    }

    /// <summary>Tries to place all items until this succeeds, or has failed too often.</summary>
    IEnumerator PlaceAllItems(int maxRuns)
    {
        for (var run = 0; run < maxRuns && !areAllPlaced; run++)
            yield return TryPlaceAllItems();
    }

    /// <summary>Places the items one after another. Ends early if one of them finds no place. Stores in <see cref="areAllPlaced"/> whether all have a
    /// place.</summary>
    IEnumerator TryPlaceAllItems()
    {
        areAllPlaced = false;
        for (var index = 0; index < items.Count; index++)
        {
            var item = items[index].View;
            item.ResetStack();

            // the item that a tutorial explains already has its place
            if (item.ftueItem)
                continue;

            yield return TryPlaceItem(index);
            if (!isItemPlaced)
                yield break;
        }

        areAllPlaced = true;
    }

    /// <summary>Tries random positions until an item fits somewhere between those that have already been placed. Stores in <see cref="isItemPlaced"/> whether
    /// it has found a place.</summary>
    IEnumerator TryPlaceItem(int index)
    {
        isItemPlaced = false;
        for (var attempt = 0; attempt < MaxTriesByItem && !isItemPlaced; attempt++)
        {
            // continues in the next frame after many attempts, so that the game doesn't freeze
            tryCount++;
            if (tryCount % MaxTriesPerFrame == 0)
                yield return WaitEndOfFrame.Instance;

            isItemPlaced = TryRandomPosition(index);
        }
    }

    /// <summary>Stores the bounds and the size of the areas on which items may stand. Must be called again when the areas have grown.</summary>
    void MeasureAreas(List<BoxCollider> areaColliders)
    {
        areas.Clear();
        foreach (var collider in areaColliders)
            areas.Add((GetAuctionSpaceColliderBounds(collider), Weight: collider.Size.X * collider.Size.Z));
    }

    /// <summary>Puts all items into the middle of the first area on which items may stand. This is done at once, without waiting for a frame.</summary>
    public IEnumerator PositionItemsAtCenter()
    {
        var areaColliders = AttachItemsAndGetAreaColliders();
        var firstArea = areaColliders[0].LocalBounds;
        foreach (var item in items)
        {
            PutOnSurface(item, firstArea.Centre.X, firstArea.Min.Y, firstArea.Centre.Z);
            item.View.Object.LocalPosition = item.Position;
        }

        MarkAsPositioned();
        yield break;
    }

    /// <summary>Puts an item on a random point of a random area, or on top of the item that is already there. Returns false if it doesn't fit there.</summary>
    bool TryRandomPosition(int index)
    {
        // an earlier attempt may have put the item on another one
        var item = items[index];
        item.View.RemoveSelfFromStack();

        var area = RandomUtils.GetRandomFromDistribution(areas);
        var (x, z) = ChoosePosition(item, area);
        PutOnSurface(item, x, area.Min.Y, z);

        var itemSize = item.PlacedBounds.Size;
        var areaSize = area.Size;
        var fitsInArea = itemSize.X <= areaSize.X && itemSize.Y <= areaSize.Y && itemSize.Z <= areaSize.Z;
        if (!fitsInArea)
            return false;

        // if another item is already there, tries to put this one on top of it
        return HandleCollisions(index, maxHeight: area.Max.Y);
    }

    /// <summary>Returns a random position at which an item doesn't project over the edges of a region.</summary>
    /// <param name="freeEdgeFraction">The fraction of the region's free space that stays free on each side, from 0 to 0.5.</param>
    static (float X, float Z) ChoosePosition(ItemPlacement item, in Box3 region, float freeEdgeFraction = 0)
    {
        var itemBounds = item.ScaledBounds;
        var x = float.Lerp(region.Min.X - itemBounds.Min.X, region.Max.X - itemBounds.Max.X, GetRandomFraction());
        var z = float.Lerp(region.Min.Z - itemBounds.Min.Z, region.Max.Z - itemBounds.Max.Z, GetRandomFraction());
        return (x, z);

        float GetRandomFraction() => float.Lerp(freeEdgeFraction, 1 - freeEdgeFraction, World.Current.Random.NextSingle());
    }

    /// <summary>Places an item so that its lower side is at the height of the floor, or of the top of another item.</summary>
    static void PutOnSurface(ItemPlacement item, float x, float surfaceHeight, float z) =>
        item.Position = new(x, surfaceHeight - item.ScaledBounds.Min.Y, z);

    /// <summary>If an item overlaps another one, puts it on top of that one. Returns false if this isn't possible.</summary>
    /// <param name="maxHeight">The height above which the item must not project.</param>
    bool HandleCollisions(int index, float maxHeight)
    {
        // only the items before this one already have their places
        var item = items[index];
        for (var otherIndex = 0; otherIndex < index; otherIndex++)
        {
            var other = items[otherIndex];
            if (!DoOverlap(item.PlacedBounds, other.PlacedBounds))
                continue;

            if (!TryPutOnTop(item, other, maxHeight))
                return false;

            other.View.AddItemToStack(item.View);
        }

        return true;
    }

    /// <summary>Puts an item near the middle of another one. Returns false if the item is too large or too slim for it, or would reach above the given
    /// height. The caller must then look for another position, because the item may already have moved.</summary>
    static bool TryPutOnTop(ItemPlacement item, ItemPlacement other, float maxHeight)
    {
        // if the other item isn't flat, its top surface has no size, and nothing fits on it
        var itemSize = item.PlacedBounds.Size;
        var topSurface = other.PlacedTopSurfaceBounds;
        var isTooLarge = itemSize.X > topSurface.Size.X || itemSize.Z > topSurface.Size.Z;
        var isTooSlim = itemSize.Y > MaxSlimItemHeight && itemSize.Y > MaxHeightToWidth * MathF.Max(itemSize.X, itemSize.Z);
        if (isTooLarge || isTooSlim)
            return false;

        var (x, z) = ChoosePosition(item, topSurface, FreeEdgeFraction);
        PutOnSurface(item, x, surfaceHeight: topSurface.Min.Y, z);
        var isBelowMaxHeight = item.PlacedBounds.Max.Y <= maxHeight;
        return isBelowMaxHeight;
    }

    static bool DoOverlap(in Box3 first, in Box3 second)
    {
        // an item that stands exactly on another one doesn't overlap it, but items that almost touch at their sides do
        var overlapInHeight = first.Min.Y < second.Max.Y && first.Max.Y > second.Min.Y;
        return overlapInHeight
            && first.Min.X <= second.Max.X + GapBetweenItems && first.Max.X >= second.Min.X - GapBetweenItems
            && first.Min.Z <= second.Max.Z + GapBetweenItems && first.Max.Z >= second.Min.Z - GapBetweenItems;
    }

    /// <summary>Moves the item that the current tutorial explains to the front of the storage unit.</summary>
    void PositionFTUEItem()
    {
        var tutorialItem = items.Find(static item => item.View.ftueItem);
        if (tutorialItem is null)
            return;

        // the front of the item is at the front edge of the largest area
        var largestArea = areas.MaxBy(static area => area.Bounds.Size.LengthSquared()).Bounds;
        var z = largestArea.Max.Z - tutorialItem.ScaledBounds.Max.Z;
        PutOnSurface(tutorialItem, largestArea.Centre.X, largestArea.Min.Y, z);
    }

    /// <summary>Removes one worthless item. Returns false if there is none left.</summary>
    bool RemoveTrash()
    {
        var index = items.FindIndex(static item => item.View.itemData is { isTrash: true });
        if (index < 0)
            return false;

        // the auction must not wait until this item has a position
        var trash = items[index].View;
        trash.positioned = true;

        // separates it from the items above and below it
        trash.ResetStack();
        trash.RemoveSelfFromStack();

        items.RemoveAt(index);
        removed.Add(trash);
        trash.Object.Destroy();
        return true;
    }

    void AdjustScaleForAllItems()
    {
        foreach (var item in items.Concat(boxedItems))
        {
            item.ScaleFactor = GetScaleFactor(item.FloorArea);
            item.View.Object.LocalScale = item.OriginalScale * item.ScaleFactor;
        }
    }

    /// <summary>Returns the scale of an item that covers a certain area of the floor. Small items get the current scale, large ones shrink more.</summary>
    float GetScaleFactor(float floorArea)
    {
        var size = floorArea * SizeEffectOnScale;
        var isTiny = size <= 0.01f;
        if (isTiny)
            return currentScale;

        // a power below 1 shrinks large sizes more than small ones: with a current scale of 0.5, a size of 3 becomes 1, and one of 8 becomes 2
        var shrunkSize = MathF.Pow(size + 1, currentScale) - 1;
        return shrunkSize / size;
    }

    /// <summary>Moves all items to the positions that were found.</summary>
    void ApplyPositions()
    {
        foreach (var item in items)
            item.View.Object.LocalPosition = item.Position;
        foreach (var item in boxedItems)
            HideInBox(item);
        MarkAsPositioned();
    }

    /// <summary>Moves an item into its box, and makes it invisible.</summary>
    void HideInBox(ItemPlacement item)
    {
        var box = items.Find(other => other.View == item.View.box);
        if (box is not null)
            PutOnSurface(item, box.Position.X, box.PlacedBounds.Min.Y, box.Position.Z);

        item.View.Object.LocalPosition = item.Position;
        item.View.SetVisibility(visible: false, rendererOnly: false);
    }

    void MarkAsPositioned()
    {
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

        public Box3 PlacedBounds
        {
            get
            {
                var hasSize = UnscaledBounds.Size != default;
                return hasSize ? new(UnscaledBounds.Min * ScaleFactor + Position, UnscaledBounds.Max * ScaleFactor + Position) : new(Position, Position);
            }
        }

        public Box3 PlacedTopSurfaceBounds => new(TopSurfaceBounds.Min * ScaleFactor + Position, TopSurfaceBounds.Max * ScaleFactor + Position);
    }
}
