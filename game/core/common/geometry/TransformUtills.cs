namespace Vantor.Utils;

/// <summary>Calculates the boxes around objects, and the rectangles that they cover on the screen.</summary>
/// <remarks>Without a camera, positions are taken as pixels, as on the canvases of the interface.</remarks>
public static class TransformUtills
{
    /// <summary>A box with more corners than this outside the screen counts as not visible.</summary>
    const int MaxCornersOutside = 3;

    /// <summary>Returns the component that shows the 3D model of an object, or null if the object has no model.</summary>
    static ModelView? FindModel(SceneObject target) => target.Get<ModelView>() is { ModelName.Length: > 0 } model ? model : null;

    // --- boxes

    /// <summary>Returns the axis-aligned box around a transformed box.</summary>
    public static Box3 TranslateBounds(in Matrix4x4 matrix, in Box3 bounds) => bounds.Transform(matrix);

    static Box3 CreateEmptyBounds(Vector3 position) => new(position, position);

    /// <summary>Returns a box, or a box without a size at the given position if the first one is empty.</summary>
    static Box3 ReplaceEmptyBounds(in Box3 bounds, Vector3 position) => bounds.IsEmpty ? CreateEmptyBounds(position) : bounds;

    /// <summary>Returns the box around an object and all its children.</summary>
    public static Box3 CalculateBounds(SceneObject transform) => ReplaceEmptyBounds(IncludeBranch(Box3.Empty, transform), transform.Position);

    /// <summary>Returns the box around several objects and all their children.</summary>
    public static Box3 CalculateBounds(SceneObject[] transforms)
    {
        var bounds = Box3.Empty;
        foreach (var transform in transforms)
            bounds = IncludeBranch(bounds, transform);
        return ReplaceEmptyBounds(bounds, CenterPoint(Array.ConvertAll(transforms, static transform => transform.Position)));
    }

    /// <summary>Returns a box that is extended so that it contains an object and everything below it.</summary>
    static Box3 IncludeBranch(Box3 bounds, SceneObject branch)
    {
        if (branch.Rect is not null)
            bounds = bounds.Union(GetWorldBounds(branch.Rect));
        else if (FindModel(branch) is { } model)
            bounds = bounds.Union(model.WorldBounds);

        foreach (var child in branch.Children)
            bounds = IncludeBranch(bounds, child);
        return bounds;
    }

    /// <summary>Returns a box around the origin that is as large as the object's model, or as its collider if it has no model.
    /// If includeChildrens is true, the box is also large enough for each direct child.</summary>
    public static Box3 CalculateUnscaledBounds(SceneObject transform, bool includeChildrens)
    {
        var bounds = GetUnscaledBounds(transform);
        if (includeChildrens)
            foreach (var child in transform.Children)
                bounds = bounds.Union(GetUnscaledBounds(child));
        return ReplaceEmptyBounds(bounds, transform.Position);
    }

    static Box3 GetUnscaledBounds(SceneObject target)
    {
        var bounds = FindModel(target)?.WorldBounds ?? target.Get<BoxCollider>()?.WorldBounds;
        return bounds is null ? Box3.Empty : Box3.FromCentre(Vector3.Zero, bounds.Value.Size);
    }

    /// <summary>Returns the box around several rectangles.</summary>
    public static Box3 CalculateUnscaledBounds(AnchoredRect rectTransform, List<AnchoredRect> others)
    {
        var combined = GetWorldBounds(rectTransform);
        foreach (var other in others)
            combined = combined.Union(GetWorldBounds(other));
        return combined;
    }

    static Box3 GetWorldBounds(AnchoredRect rect) => rect.Object.CalculateRelativeLocalBounds().Transform(rect.Object.LocalToWorld);

    /// <summary>Returns the sizes of an object and of all objects below it, each as a box whose centre is (0, 0, 0).
    /// Objects without a model or collider are left out.</summary>
    public static Dictionary<SceneObject, Box3> CalculateAllTransBound(SceneObject transform, bool includeInactive)
    {
        var boundsByObject = new Dictionary<SceneObject, Box3>();
        AddBoundsOfBranch(boundsByObject, transform, includeInactive);
        return boundsByObject;
    }

    static void AddBoundsOfBranch(Dictionary<SceneObject, Box3> boundsByObject, SceneObject branch, bool includeInactive)
    {
        if (!includeInactive && !branch.IsActiveInHierarchy)
            return;

        var bounds = CalculateUnscaledBounds(branch, includeChildrens: false);
        if (bounds.Size != Vector3.Zero)
            boundsByObject[branch] = bounds;

        foreach (var child in branch.Children)
            AddBoundsOfBranch(boundsByObject, child, includeInactive);
    }

    /// <summary>Returns the centre of an object's model, or its position if it has no model.</summary>
    public static Vector3 GetCenter(SceneObject transform)
    {
        var model = FindModel(transform);
        return model is null ? transform.Position : Vector3.Transform(model.Model.Bounds.Centre, transform.LocalToWorld);
    }

    public static Vector3 GetCommonCenter(List<SceneObject> transforms) => CenterPoint([.. transforms.Select(GetCenter)]);

    /// <summary>Returns the average of several points, or the origin if there are none.</summary>
    public static Vector3 CenterPoint(Vector3[]? points)
    {
        if (points is null or [])
            return Vector3.Zero;

        var sum = Vector3.Zero;
        foreach (var point in points)
            sum += point;
        return sum / points.Length;
    }

    // --- rectangles on the screen, in pixels from the lower left corner

    static Vector2 ToScreenPoint(Cameras? camera, Vector3 position)
    {
        var point = camera?.WorldToScreen(position) ?? position;
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Returns a corner of a box. Each bit of the number selects the larger value of one axis: 1 for x, 2 for y, 4 for z.</summary>
    static Vector3 GetCorner(in Box3 box, int number) => new(
        (number & 1) == 0 ? box.Min.X : box.Max.X,
        (number & 2) == 0 ? box.Min.Y : box.Max.Y,
        (number & 4) == 0 ? box.Min.Z : box.Max.Z);

    /// <summary>Extends a rectangle, given by its minimum and maximum corner, so that it contains a point.</summary>
    public static void GetMinMax(Vector2 point, ref Vector2 min, ref Vector2 max) => (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));

    /// <summary>Extends a rectangle, given by its minimum and maximum corner, so that it contains a point.</summary>
    static void IncludePoint(Vector2 point, ref Vector2 min, ref Vector2 max) => GetMinMax(point, ref min, ref max);

    /// <summary>Returns the rectangle on the screen around the eight corners of a box.</summary>
    /// <param name="toWorld">Converts the coordinates of the box to world positions.</param>
    static Box2 GetScreenRect(Cameras? camera, in Box3 box, in Matrix4x4 toWorld)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        for (var corner = 0; corner < 8; corner++)
        {
            var worldPosition = Vector3.Transform(GetCorner(box, corner), toWorld);
            IncludePoint(ToScreenPoint(camera, worldPosition), ref min, ref max);
        }

        return new Box2(min, max);
    }

    public static Box2 BoundsToScreenRect(Cameras? camera, Box3 bounds) => GetScreenRect(camera, bounds, Matrix4x4.Identity);

    /// <summary>Returns the rectangle on the screen around several boxes.</summary>
    /// <param name="isInFrustumCheck">Ignores boxes that the camera doesn't see.</param>
    public static Box2 BoundsToScreenRect(Cameras? camera, Box3[] bounds, bool isInFrustumCheck = false)
    {
        Box2? combined = null;
        foreach (var box in bounds)
        {
            if (isInFrustumCheck && camera is not null && !camera.IsInView(box))
                continue;

            var rect = BoundsToScreenRect(camera, box);
            combined = combined?.Union(rect) ?? rect;
        }

        return combined ?? default;
    }

    /// <summary>Returns the rectangle on the screen between the box's minimum and maximum corner.
    /// Other corners of the box may lie outside this rectangle.</summary>
    public static Box2 BoundsToScreenRectMinMax(Cameras? camera, Box3 bounds)
    {
        var minCorner = ToScreenPoint(camera, bounds.Min);
        var maxCorner = ToScreenPoint(camera, bounds.Max);
        return new Box2(Vector2.Min(minCorner, maxCorner), Vector2.Max(minCorner, maxCorner));
    }

    /// <summary>Returns the rectangle that an object's model covers on the screen.</summary>
    public static Box2 CalculateScreenRect(SceneObject transform, Cameras? camera)
    {
        var model = FindModel(transform);
        return model is null ? default : GetScreenRect(camera, model.Model.Bounds, transform.LocalToWorld);
    }

    /// <summary>Returns the rectangle that an interface rectangle covers on the screen. For null, returns 1920 x 1080 pixels around the origin.</summary>
    public static Box2 CalculateScreenRect(AnchoredRect? rectTransform, Cameras? camera, bool cutDecimals)
    {
        var lowerLeft = new Vector3(-960, -540, 0);
        var upperRight = new Vector3(960, 540, 0);
        if (rectTransform is not null)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            rectTransform.GetCorners(corners);
            (lowerLeft, upperRight) = (corners[0], corners[2]);
        }

        var min = ToScreenPoint(camera, lowerLeft);
        var max = ToScreenPoint(camera, upperRight);
        return cutDecimals ? new Box2(Vector2.Truncate(min), Vector2.Truncate(max)) : new Box2(min, max);
    }

    /// <summary>Returns the rectangle on the screen around several interface rectangles.</summary>
    public static Box2 RectTransformToScreenSpace(List<AnchoredRect> rectTransforms, Cameras? camera)
    {
        var combined = default(Box2);
        foreach (var rect in rectTransforms)
            CalculateCombineRect(ref combined, CalculateScreenRect(rect, camera, cutDecimals: false));
        return combined;
    }

    /// <summary>Converts a rectangle on the screen to the local coordinates of an interface rectangle.
    /// Returns false if the interface rectangle lies behind the camera.</summary>
    public static bool ScreenRectToLocalRectInRectangle(AnchoredRect rectTransform, Box2 screenRect, Cameras? camera, out Box2 localRect)
    {
        var min = ToLocalPoint(rectTransform.Object, screenRect.Min, camera);
        var max = ToLocalPoint(rectTransform.Object, screenRect.Max, camera);
        if (min is null || max is null)
        {
            localRect = default;
            return false;
        }

        localRect = new Box2(min.Value, max.Value);
        return true;
    }

    /// <summary>Converts a point of the screen to the local coordinates of a flat object. Returns null if the object lies behind the camera.</summary>
    static Vector2? ToLocalPoint(SceneObject plane, Vector2 pixel, Cameras? camera)
    {
        // without a camera, pixels are world positions, and the ray runs along the z axis
        var ray = camera?.GetRay(pixel) ?? new Ray(new(pixel, -1000), Vector3.UnitZ);

        // a ray that runs parallel to the plane never reaches it
        var alignment = Vector3.Dot(ray.Direction, plane.Forward);
        if (alignment == 0)
            return null;

        var distance = Vector3.Dot(plane.Position - ray.Origin, plane.Forward) / alignment;
        if (distance < 0)
            return null;

        var localPoint = Vector3.Transform(ray.GetPoint(distance), plane.WorldToLocal);
        return new Vector2(localPoint.X, localPoint.Y);
    }

    /// <summary>Returns the rectangle that an object's box covers on the screen, cut off at the screen's edges.</summary>
    /// <param name="outOfScreen">True if the box is behind the camera, or if at least half of its corners are outside the screen.</param>
    public static Box2 CalculateScreenRectFromBound(SceneObject transform, Cameras? camera, Box3 bounds, out bool outOfScreen)
    {
        outOfScreen = false;
        if (camera is null)
            return default;

        Span<Vector3> corners = stackalloc Vector3[8];
        for (var corner = 0; corner < 8; corner++)
        {
            // the box already has the object's scale, which LocalToWorld would apply again
            var localPosition = GetCorner(bounds, corner) / transform.LocalScale;
            corners[corner] = camera.WorldToScreen(Vector3.Transform(localPosition, transform.LocalToWorld));
        }

        var screenSize = transform.World.Ui.ScreenSizeInPixels;
        outOfScreen = AreAllBehindCamera(corners) || CountCornersOutside(corners, screenSize) > MaxCornersOutside;
        return outOfScreen ? default : GetVisibleRect(corners, screenSize);
    }

    /// <param name="corners">Pixels on the screen, with the distance from the camera as z.</param>
    static bool AreAllBehindCamera(ReadOnlySpan<Vector3> corners)
    {
        foreach (var corner in corners)
            if (corner.Z >= 0)
                return false;
        return true;
    }

    static int CountCornersOutside(ReadOnlySpan<Vector3> corners, Vector2 screenSize)
    {
        var count = 0;
        foreach (var corner in corners)
            if (CheckPointOutOfScreen(corner, screenSize))
                count++;
        return count;
    }

    static bool CheckPointOutOfScreen(Vector3 point, Vector2 screenSize) =>
        point.X < 0 || point.X > screenSize.X || point.Y < 0 || point.Y > screenSize.Y;

    /// <summary>Returns the rectangle around the part of a box that lies on the screen.</summary>
    /// <param name="corners">The corners of the box in pixels, in the order of their numbers in <see cref="GetCorner"/>.</param>
    static Box2 GetVisibleRect(ReadOnlySpan<Vector3> corners, Vector2 screenSize)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        for (var number = 0; number < corners.Length; number++)
        {
            var corner = corners[number];
            if (!CheckPointOutOfScreen(corner, screenSize))
            {
                IncludePoint(new Vector2(corner.X, corner.Y), ref min, ref max);
                continue;
            }

            // three edges of the box begin at this corner, and each of them can cross the border of the screen
            for (var axis = 0; axis < 3; axis++)
            {
                var edgeEnd = corners[GetNeighbourNumber(number, axis)];
                IncludeBorderCrossings(corner, edgeEnd, screenSize, ref min, ref max);
            }
        }

        var isAnyPartVisible = min.X <= max.X;
        return isAnyPartVisible ? new Box2(min, max) : default;
    }

    /// <summary>Returns the number of the corner at the other end of a box's edge. See <see cref="GetCorner"/> for the numbers.</summary>
    /// <param name="axis">The direction of the edge: 0 for x, 1 for y, 2 for z.</param>
    static int GetNeighbourNumber(int cornerNumber, int axis) => cornerNumber ^ (1 << axis);

    /// <summary>Extends a rectangle so that it contains the points where an edge of a 3D box crosses the border of the screen.</summary>
    static void IncludeBorderCrossings(Vector3 edgeStart, Vector3 edgeEnd, Vector2 screenSize, ref Vector2 min, ref Vector2 max) =>
        GetInterceptionPoint(edgeStart, edgeEnd, screenSize, ref min, ref max);

    /// <summary>Extends a rectangle, given by its minimum and maximum corner, so that it contains the points where an edge of a 3D box crosses the border of
    /// the screen.</summary>
    static void GetInterceptionPoint(Vector3 edgeStart, Vector3 edgeEnd, Vector2 screenSize, ref Vector2 min, ref Vector2 max)
    {
        var isBehindCamera = edgeStart.Z < 0 || edgeEnd.Z < 0;
        if (isBehindCamera)
            return;

        var start = new Vector2(edgeStart.X, edgeStart.Y);
        var direction = new Vector2(edgeEnd.X, edgeEnd.Y) - start;

        // where the edge crosses the line of each border, as a fraction of the way from its start to its end
        ReadOnlySpan<float> fractions =
        [
            -start.X / direction.X, // left border
            (screenSize.X - start.X) / direction.X, // right border
            -start.Y / direction.Y, // lower border
            (screenSize.Y - start.Y) / direction.Y, // upper border
        ];
        foreach (var fraction in fractions)
        {
            // the fraction is infinite if the edge is parallel to the border
            var isOnEdge = fraction is >= 0 and <= 1;
            var crossing = start + direction * fraction;
            if (isOnEdge && IsOnScreen(crossing, screenSize))
                IncludePoint(Vector2.Clamp(crossing, Vector2.Zero, screenSize), ref min, ref max);
        }
    }

    /// <summary>Checks whether a calculated point lies on the screen. Rounding may have put it slightly outside.</summary>
    static bool IsOnScreen(Vector2 point, Vector2 screenSize)
    {
        const float Tolerance = 0.01f;
        return point.X >= -Tolerance && point.X <= screenSize.X + Tolerance && point.Y >= -Tolerance && point.Y <= screenSize.Y + Tolerance;
    }

    public static Box2 CalculateCombineScreenRect(SceneObject transform, Box3 bounds, Cameras? camera, out bool outOfScreen) =>
        CalculateScreenRectFromBound(transform, camera, bounds, out outOfScreen);

    /// <summary>Returns the rectangle on the screen around the boxes of several objects.</summary>
    /// <param name="outOfScreen">True if at least one of the boxes is outside the screen.</param>
    public static Box2 CalculateCombineScreenRect(Dictionary<SceneObject, Box3> bounds, Cameras? camera, out bool outOfScreen)
    {
        var combined = default(Box2);
        outOfScreen = false;
        foreach (var (transform, box) in bounds)
        {
            var rect = CalculateScreenRectFromBound(transform, camera, box, out var isBoxOutOfScreen);
            CalculateCombineRect(ref combined, rect);
            outOfScreen |= isBoxOutOfScreen;
        }

        return combined;
    }

    /// <summary>Extends a rectangle so that it contains another. Rectangles without a size are ignored.</summary>
    public static void CalculateCombineRect(ref Box2 combined, Box2 rect)
    {
        if (rect.Size != Vector2.Zero)
            combined = combined.Size == Vector2.Zero ? rect : combined.Union(rect);
    }
}
