namespace Vantor;

partial class ItemPositioner
{
    /// <summary>The distance between two positions that are compared for a stack, in metres.</summary>
    const float PositionStep = 0.08f;

    /// <summary>What each metre between a stack and its random position costs. A stack that is completely hidden costs 1.</summary>
    const float CostOfWay = 0.08f;

    /// <summary>What a stack with a height of one metre costs for each metre between it and the back wall. High stacks at the back hide nothing.</summary>
    const float CostOfHeightInFront = 0.3f;

    /// <summary>A stack looks for another place if more than this hides it or is hidden by it. 1 means a whole item.</summary>
    const float MaxHiddenFraction = 0.25f;

    /// <summary>The direction from the items to the camera.</summary>
    public Vector3 DirectionToCamera { get; init; } = Vector3.UnitZ;

    /// <summary>Moves items that stand on the floor, together with those on top of them, so that the player sees as much as possible of each. Changes nothing
    /// if there isn't enough space.</summary>
    void MoveItemsOutFromBehindOthers()
    {
        // the items are sorted by size, so the large ones choose their positions first
        var stacks = items.FindAll(static item => item.View.stackParent is null).ConvertAll(GetStack);
        var movedBounds = new List<Box3>();
        var ways = new List<Vector3>();
        foreach (var stack in stacks)
        {
            var bounds = GetBounds(stack);
            var way = stack[0].View.ftueItem ? Vector3.Zero : FindWayToVisiblePosition(bounds, movedBounds, areAllPlaced: false);
            if (way is null)
                return;

            // the items only move when all of them have a new position
            ways.Add(way.Value);
            movedBounds.Add(Move(bounds, way.Value));
        }

        // begins with the smallest ones, for which it is easier to find another place
        for (var index = stacks.Count - 1; index >= 0; index--)
            if (!stacks[index][0].View.ftueItem)
                ways[index] += MoveOutFromBehindOthers(index, movedBounds);

        foreach (var (stack, way) in stacks.Zip(ways))
            stack.ForEach(item => item.Position += way);
    }

    /// <summary>Moves a stack that is still hidden, or hides another one, now that the places of all others are known. Returns its way.</summary>
    /// <param name="allBounds">The bounds of all stacks.</param>
    Vector3 MoveOutFromBehindOthers(int index, List<Box3> allBounds)
    {
        var bounds = allBounds[index];
        var others = allBounds.FindAll(other => other != bounds);
        var hiddenFractions = GetHiddenFractions(bounds, others, countsOnlyBehind: true);
        if (hiddenFractions <= MaxHiddenFraction)
            return Vector3.Zero;

        var way = FindWayToVisiblePosition(bounds, others, areAllPlaced: true) ?? Vector3.Zero;
        var movedStack = Move(bounds, way);
        if (GetHiddenFractions(movedStack, others, countsOnlyBehind: true) >= hiddenFractions)
            return Vector3.Zero;

        allBounds[index] = movedStack;
        return way;
    }

    /// <summary>Returns an item and all items above it.</summary>
    List<ItemPlacement> GetStack(ItemPlacement lowest) => items.FindAll(item => IsInStack(item.View, lowest.View));

    static bool IsInStack(ItemView item, ItemView lowest)
    {
        var itemBelow = item;
        while (itemBelow is not null && itemBelow != lowest)
            itemBelow = itemBelow.stackParent;
        return itemBelow == lowest;
    }

    static Box3 GetBounds(List<ItemPlacement> stack) => stack.Aggregate(Box3.Empty, static (bounds, item) => bounds.Union(item.PlacedBounds));

    static Box3 Move(in Box3 box, Vector3 way) => new(box.Min + way, box.Max + way);

    /// <summary>Returns the way to the position at which a stack and the others hide least of each other. Returns null if there is no free position.</summary>
    /// <param name="areAllPlaced">False if more stacks will follow, for which there should be low ones at the front and high ones at the back.</param>
    Vector3? FindWayToVisiblePosition(in Box3 stack, List<Box3> others, bool areAllPlaced)
    {
        // the stack stays in the area in which it stands
        var centre = stack.Centre;
        var (area, _) = areas.Find(candidate => candidate.Bounds.GetClosestPoint(centre) == centre);

        Vector3? bestWay = null;
        var lowestCost = float.MaxValue;
        for (var x = area.Min.X - stack.Min.X; x <= area.Max.X - stack.Max.X; x += PositionStep)
            for (var z = area.Min.Z - stack.Min.Z; z <= area.Max.Z - stack.Max.Z; z += PositionStep)
            {
                var way = new Vector3(x, 0, z);
                var movedStack = Move(stack, way);
                var isFree = !others.Exists(other => DoOverlap(movedStack, other));
                if (!isFree)
                    continue;

                var cost = GetHiddenFractions(movedStack, others, countsOnlyBehind: areAllPlaced) + way.Length() * CostOfWay;
                if (!areAllPlaced)
                    cost += (movedStack.Min.Z - area.Min.Z) * stack.Size.Y * CostOfHeightInFront;
                if (cost < lowestCost)
                    (bestWay, lowestCost) = (way, cost);
            }

        return bestWay;
    }

    /// <summary>Returns how much a stack and each of the others hide of each other. 1 means that one of them is completely hidden.</summary>
    /// <param name="countsOnlyBehind">True compares with the size of the stack behind, false with that of the smaller one.</param>
    float GetHiddenFractions(in Box3 stack, List<Box3> others, bool countsOnlyBehind)
    {
        var area = GetAreaOnScreen(stack);
        var sum = 0f;
        foreach (var other in others)
        {
            var otherArea = GetAreaOnScreen(other);
            var sharedSize = Vector2.Min(area.Max, otherArea.Max) - Vector2.Max(area.Min, otherArea.Min);
            if (sharedSize is not { X: > 0, Y: > 0 })
                continue;

            var (size, otherSize) = (GetSize(area.Max - area.Min), GetSize(otherArea.Max - otherArea.Min));
            var sizeBehind = stack.Centre.Z < other.Centre.Z ? size : otherSize;
            sum += GetSize(sharedSize) / (countsOnlyBehind ? sizeBehind : MathF.Min(size, otherSize));
        }

        return sum;

        static float GetSize(Vector2 area) => area.X * area.Y;
    }

    /// <summary>Returns the rectangle that a box covers when it is seen from the camera, in metres. Ignores that distant things look smaller.</summary>
    (Vector2 Min, Vector2 Max) GetAreaOnScreen(in Box3 box)
    {
        // the camera looks down, so things further back appear higher
        var (up, forward) = (DirectionToCamera.Z, DirectionToCamera.Y);
        return (new(box.Min.X, box.Min.Y * up - box.Max.Z * forward), new(box.Max.X, box.Max.Y * up - box.Min.Z * forward));
    }
}
