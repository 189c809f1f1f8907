namespace Engine;

/// <summary>The rectangle of an interface object, placed by anchors in its parent's rectangle. Distances are in units of the canvas, y up.</summary>
public sealed class AnchoredRect
{
    static readonly Vector2 Half = new(0.5f);

    Vector2 anchorMin = Half, anchorMax = Half, pivot = Half, anchoredPosition, sizeDelta = new(100);

    // calculated by Measure
    Vector2 size, localPivot;

    /// <summary>False if the size and the position in the parent must be calculated again.</summary>
    internal bool IsMeasured { get; private set; }

    internal AnchoredRect(SceneObject owner) => Object = owner;

    public SceneObject Object { get; }

    /// <summary>The lower left anchor, as a fraction of the parent's size.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => SetPlacementValue(ref anchorMin, value); }

    /// <summary>The upper right anchor, as a fraction of the parent's size.</summary>
    public Vector2 AnchorMax { get => anchorMax; set => SetPlacementValue(ref anchorMax, value); }

    /// <summary>The point of this rectangle that is placed at the anchors, and around which it rotates
    /// and scales. Given as a fraction of its own size.</summary>
    public Vector2 Pivot { get => pivot; set => SetPlacementValue(ref pivot, value); }

    /// <summary>The offset of the pivot from the anchors. If the two anchors differ, the offset is measured from a point between them: from their middle for
    /// the pivot (0.5, 0.5), from the lower left anchor for the pivot (0, 0).</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => SetPlacementValue(ref anchoredPosition, value, changesSize: false); }

    /// <summary>The size minus the distance between the two anchors. If they are the same point, this is the size.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => SetPlacementValue(ref sizeDelta, value); }

    /// <summary>The distance from the lower left anchor to the lower left corner. Setting it leaves the upper right corner where it is.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var cornerMovement = value - OffsetMin;
            SizeDelta -= cornerMovement;

            // the nearer the pivot is to this corner, the more it moves with it
            AnchoredPosition += cornerMovement * (Vector2.One - pivot);
        }
    }

    /// <summary>The distance from the upper right anchor to the upper right corner. Setting it leaves the lower left corner where it is.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var cornerMovement = value - OffsetMax;
            SizeDelta += cornerMovement;

            // the nearer the pivot is to this corner, the more it moves with it
            AnchoredPosition += cornerMovement * pivot;
        }
    }

    /// <summary>The size in units of the canvas. Setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Measure();
            return size;
        }
        set
        {
            var parentSize = Object.Parent?.Rect?.Size ?? Vector2.Zero;
            var anchorDistance = (anchorMax - anchorMin) * parentSize;
            SizeDelta = value - anchorDistance;
        }
    }

    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>The rectangle in its own coordinates, with the pivot at (0, 0).</summary>
    public Box2 LocalBounds => Box2.FromSize(-Size * pivot, Size);

    /// <summary>The axis-aligned rectangle that encloses this one, in world coordinates. On an overlay canvas, these are screen pixels.</summary>
    public Box2 WorldBounds
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            GetCorners(corners);
            var min = corners[0];
            var max = corners[0];
            foreach (var corner in corners)
            {
                min = Vector3.Min(min, corner);
                max = Vector3.Max(max, corner);
            }

            return new Box2(new(min.X, min.Y), new(max.X, max.Y));
        }
    }

    /// <summary>Writes the four corners in world coordinates: lower left, upper left, upper right, lower right.</summary>
    public void GetCorners(Span<Vector3> corners)
    {
        var local = LocalBounds;
        var toWorld = Object.LocalToWorld;
        corners[0] = Vector3.Transform(new Vector3(local.Min, 0), toWorld);
        corners[1] = Vector3.Transform(new Vector3(local.Min.X, local.Max.Y, 0), toWorld);
        corners[2] = Vector3.Transform(new Vector3(local.Max, 0), toWorld);
        corners[3] = Vector3.Transform(new Vector3(local.Max.X, local.Min.Y, 0), toWorld);
    }

    /// <summary>Returns true if a point in world coordinates lies inside this rectangle. Also works if the rectangle is rotated. A rectangle that is scaled to
    /// 0 contains no points.</summary>
    public bool Contains(Vector2 point)
    {
        var isScaledToZero = !Matrix4x4.Invert(Object.LocalToWorld, out var worldToLocal);
        if (isScaledToZero)
            return false;

        var localPoint = Vector3.Transform(new Vector3(point, 0), worldToLocal);
        return LocalBounds.Contains(new Vector2(localPoint.X, localPoint.Y));
    }

    /// <summary>Makes the rectangle fill its parent, except for a margin on each side.</summary>
    public AnchoredRect FillParent(float margin = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        OffsetMin = new(margin);
        OffsetMax = new(-margin);
        return this;
    }

    /// <summary>Sets the size, and aligns a point of this rectangle with the same point of its parent, such as (1, 1) for the upper right corners. The offset
    /// moves the rectangle from there.</summary>
    public AnchoredRect PlaceAtAnchor(Vector2 anchor, Vector2 size, Vector2 offset = default)
    {
        AnchorMin = AnchorMax = Pivot = anchor;
        SizeDelta = size;
        AnchoredPosition = offset;
        return this;
    }

    /// <summary>All values that place this rectangle in its parent, to save and restore them together.</summary>
    public RectPlacement Placement
    {
        get => new(anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta);
        set => (AnchorMin, AnchorMax, Pivot, AnchoredPosition, SizeDelta) = value;
    }

    /// <summary>The position of the pivot, relative to the parent's pivot.</summary>
    internal Vector2 LocalPivot
    {
        get
        {
            Measure();
            return localPivot;
        }
    }

    /// <summary>Changes <see cref="AnchoredPosition"/> so that the pivot gets a certain position relative to the parent's pivot. The caller must then call
    /// <see cref="SceneObject.InvalidatePlacement"/>.</summary>
    internal void MoveLocalPivotTo(Vector2 newLocalPivot)
    {
        Measure();
        anchoredPosition += newLocalPivot - localPivot;
    }

    internal void InvalidateMeasurement() => IsMeasured = false;

    /// <summary>Calculates the size and the position in the parent, if something has changed since the last time.</summary>
    void Measure()
    {
        if (IsMeasured)
            return;

        var parent = Object.Parent?.Rect;
        var parentSize = parent?.Size ?? Vector2.Zero;
        var parentPivot = parent?.pivot ?? Vector2.Zero;

        // the two anchors are corners of an area, whose position is relative to the parent's pivot
        var anchorAreaCorner = (anchorMin - parentPivot) * parentSize;
        var anchorAreaSize = (anchorMax - anchorMin) * parentSize;

        // without a size delta and an offset, this rectangle fills that area
        size = anchorAreaSize + sizeDelta;
        localPivot = anchorAreaCorner + anchorAreaSize * pivot + anchoredPosition;
        IsMeasured = true;
    }

    /// <summary>Changes one of the values that place this rectangle in its parent.</summary>
    /// <param name="changesSize">True if the size of the rectangle may change, so that layouts must be calculated again.</param>
    void SetPlacementValue(ref Vector2 field, Vector2 value, bool changesSize = true)
    {
        if (field == value || Object.IsDestroyed)
            return;

        field = value;
        Object.InvalidatePlacement();
        if (changesSize)
            Object.World.Ui.ReportLayoutChange();
    }
}

/// <summary>The values that place a <see cref="AnchoredRect"/> in its parent, to save and restore them.</summary>
public readonly record struct RectPlacement(
    Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 AnchoredPosition, Vector2 SizeDelta);
