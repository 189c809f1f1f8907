namespace Vantor.Utils;

/// <summary>Calculates the boxes around objects, and the rectangles that they cover on the screen.</summary>
/// <remarks>Without a camera, positions are taken as pixels, as on the canvases of the interface.</remarks>
public static class TransformUtills
{
    // a box with more corners than this outside the screen counts as not visible
    const int MaxCornersOutside = 3;

    // --- boxes

    /// <summary>Returns the axis-aligned box around a transformed box.</summary>
    public static Box3 TranslateBounds(in Matrix4x4 matrix, in Box3 bounds) => bounds.Transform(matrix);

    static Box3 CreateEmptyBounds(Vector3 position) => new(position, position);

    static Box3 ReplaceEmptyBounds(in Box3 bounds, Vector3 position) => bounds.IsEmpty ? CreateEmptyBounds(position) : bounds;

    /// <summary>Returns the box around an object and all its children.</summary>
    public static Box3 CalculateBounds(SceneObject transform) => ReplaceEmptyBounds(IncludeBranch(Box3.Empty, transform), transform.Position);

    public static Box3 CalculateBounds(SceneObject[] transforms) =>
        ReplaceEmptyBounds(transforms.Aggregate(Box3.Empty, static (all, one) => IncludeBranch(all, one)),
            CenterPoint(Array.ConvertAll(transforms, static one => one.Position)));

    static Box3 IncludeBranch(Box3 bounds, SceneObject branch)
    {
        if (branch.Rect is not null)
            bounds = bounds.Union(branch.CalculateRelativeLocalBounds().Transform(branch.LocalToWorld));
        else if (branch.Get<ModelView>() is { ModelName.Length: > 0 } model)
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
        Box3? bounds = target.Get<ModelView>() is { ModelName.Length: > 0 } model ? model.WorldBounds : target.Get<BoxCollider>()?.WorldBounds;
        return bounds is { } box ? Box3.FromCentre(Vector3.Zero, box.Size) : Box3.Empty;
    }

    /// <summary>Returns the box around several rectangles.</summary>
    public static Box3 CalculateUnscaledBounds(AnchoredRect rectTransform, List<AnchoredRect> others)
    {
        var all = GetWorldBounds(rectTransform);
        foreach (var one in others)
            all = all.Union(GetWorldBounds(one));
        return all;
    }

    static Box3 GetWorldBounds(AnchoredRect rect) => rect.Object.CalculateRelativeLocalBounds().Transform(rect.Object.LocalToWorld);

    /// <summary>Returns the sizes of an object and of all objects below it, each as a box whose centre is (0, 0, 0).
    /// Objects without a model or collider are left out.</summary>
    public static Dictionary<SceneObject, Box3> CalculateAllTransBound(SceneObject transform, bool includeInactive)
    {
        var boundsByObject = new Dictionary<SceneObject, Box3>();
        AddBranch(transform);
        return boundsByObject;

        void AddBranch(SceneObject branch)
        {
            if (!includeInactive && !branch.IsActiveInHierarchy)
                return;

            var bounds = CalculateUnscaledBounds(branch, false);
            if (bounds.Size != Vector3.Zero)
                boundsByObject[branch] = bounds;
            foreach (var child in branch.Children)
                AddBranch(child);
        }
    }

    /// <summary>Returns the centre of an object's model, or its position if it has no model.</summary>
    public static Vector3 GetCenter(SceneObject transform) =>
        transform.Get<ModelView>() is { ModelName.Length: > 0 } model
            ? Vector3.Transform(model.Model.Bounds.Centre, transform.LocalToWorld)
            : transform.Position;

    public static Vector3 GetCommonCenter(List<SceneObject> transforms) => CenterPoint([.. transforms.Select(GetCenter)]);

    public static Vector3 CenterPoint(Vector3[]? points) =>
        points is null or [] ? Vector3.Zero : points.Aggregate(Vector3.Zero, static (sum, point) => sum + point) / points.Length;

    // --- rectangles on the screen, in pixels from the lower left corner

    static Vector2 ToScreenPoint(Cameras? camera, Vector3 position)
    {
        var point = camera?.WorldToScreen(position) ?? position;
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Returns a corner of a box. Each bit of the number selects the larger value of one axis: 1 for x, 2 for y, 4 for z.</summary>
    static Vector3 GetCorner(in Box3 box, int number) => new(
        (number & 1) == 0 ? box.Min.X : box.Max.X, (number & 2) == 0 ? box.Min.Y : box.Max.Y, (number & 4) == 0 ? box.Min.Z : box.Max.Z);

    /// <summary>Extends a rectangle, given by its minimum and maximum corner, so that it contains a point.</summary>
    public static void GetMinMax(Vector2 point, ref Vector2 min, ref Vector2 max) => (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));

    static Box2 GetScreenRect(Cameras? camera, in Box3 box, in Matrix4x4 toWorld)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        for (var corner = 0; corner < 8; corner++)
            GetMinMax(ToScreenPoint(camera, Vector3.Transform(GetCorner(box, corner), toWorld)), ref min, ref max);
        return new Box2(min, max);
    }

    public static Box2 BoundsToScreenRect(Cameras? camera, Box3 bounds) => GetScreenRect(camera, bounds, Matrix4x4.Identity);

    /// <param name="isInFrustumCheck">Ignores boxes that the camera doesn't see.</param>
    public static Box2 BoundsToScreenRect(Cameras? camera, Box3[] bounds, bool isInFrustumCheck = false)
    {
        Box2? all = null;
        foreach (var box in bounds)
            if (!isInFrustumCheck || camera?.IsInView(box) != false)
                all = all?.Union(BoundsToScreenRect(camera, box)) ?? BoundsToScreenRect(camera, box);
        return all ?? default;
    }

    /// <summary>Returns the rectangle on the screen between the box's minimum and maximum corner.
    /// Other corners of the box may lie outside this rectangle.</summary>
    public static Box2 BoundsToScreenRectMinMax(Cameras? camera, Box3 bounds)
    {
        var one = ToScreenPoint(camera, bounds.Min);
        var other = ToScreenPoint(camera, bounds.Max);
        return new Box2(Vector2.Min(one, other), Vector2.Max(one, other));
    }

    /// <summary>Returns the rectangle that an object's model covers on the screen.</summary>
    public static Box2 CalculateScreenRect(SceneObject transform, Cameras? camera) =>
        transform.Get<ModelView>() is { ModelName.Length: > 0 } model ? GetScreenRect(camera, model.Model.Bounds, transform.LocalToWorld) : default;

    /// <summary>Returns the rectangle that an interface rectangle covers on the screen. For null, returns 1920 x 1080 pixels around the origin.</summary>
    public static Box2 CalculateScreenRect(AnchoredRect? rectTransform, Cameras? camera, bool cutDecimals)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        if (rectTransform is null)
        {
            corners[0] = new(-960, -540, 0);
            corners[2] = new(960, 540, 0);
        }
        else
            rectTransform.GetCorners(corners);
        var min = ToScreenPoint(camera, corners[0]);
        var max = ToScreenPoint(camera, corners[2]);
        return cutDecimals ? new Box2(Vector2.Truncate(min), Vector2.Truncate(max)) : new Box2(min, max);
    }

    public static Box2 RectTransformToScreenSpace(List<AnchoredRect> rectTransforms, Cameras? camera)
    {
        var all = default(Box2);
        foreach (var rect in rectTransforms)
            CalculateCombineRect(ref all, CalculateScreenRect(rect, camera, false));
        return all;
    }

    /// <summary>Converts a rectangle on the screen to the local coordinates of an interface rectangle.
    /// Returns false if the interface rectangle lies behind the camera.</summary>
    public static bool ScreenRectToLocalRectInRectangle(AnchoredRect rectTransform, Box2 screenRect, Cameras? camera, out Box2 localRect)
    {
        localRect = default;
        if (ToLocalPoint(rectTransform.Object, screenRect.Min, camera) is not { } min
            || ToLocalPoint(rectTransform.Object, screenRect.Max, camera) is not { } max)
            return false;

        localRect = new Box2(min, max);
        return true;
    }

    static Vector2? ToLocalPoint(SceneObject plane, Vector2 pixel, Cameras? camera)
    {
        var ray = camera?.GetRay(pixel) ?? new Ray(new(pixel, -1000), Vector3.UnitZ);
        var normal = plane.Forward;
        var worldToLocal = plane.WorldToLocal;
        var alignment = Vector3.Dot(ray.Direction, normal);
        var distance = Vector3.Dot(plane.Position - ray.Origin, normal) / alignment;
        if (alignment == 0 || distance < 0)
            return null;

        var local = Vector3.Transform(ray.GetPoint(distance), worldToLocal);
        return new Vector2(local.X, local.Y);
    }

    /// <summary>Returns the rectangle that an object's box covers on the screen, cut off at the screen's edges.</summary>
    /// <param name="outOfScreen">True if the box is behind the camera, or if at least half of its corners are outside the screen.</param>
    public static Box2 CalculateScreenRectFromBound(SceneObject transform, Cameras? camera, Box3 bounds, out bool outOfScreen)
    {
        outOfScreen = false;
        if (camera is null)
            return default;

        Span<Vector3> corners = stackalloc Vector3[8];
        var behind = 0;
        for (var corner = 0; corner < 8; corner++)
        {
            corners[corner] = camera.WorldToScreen(Vector3.Transform(GetCorner(bounds, corner) / transform.LocalScale, transform.LocalToWorld));
            behind += corners[corner].Z < 0 ? 1 : 0;
        }

        outOfScreen = behind == 8;
        if (outOfScreen)
            return default;

        var screen = transform.World.Ui.ScreenSizeInPixels;
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        var outside = 0;
        for (var corner = 0; corner < 8; corner++)
        {
            var point = corners[corner];
            if (!CheckPointOutOfScreen(point, screen))
            {
                GetMinMax(new Vector2(point.X, point.Y), ref min, ref max);
                continue;
            }

            if (++outside > MaxCornersOutside)
            {
                outOfScreen = true;
                return default;
            }

            // an edge of the box connects two corners whose numbers differ in one bit
            for (var bit = 1; bit < 8; bit <<= 1)
                GetInterceptionPoint(point, corners[corner ^ bit], screen, ref min, ref max);
        }

        return min.X <= max.X ? new Box2(min, max) : default;
    }

    static bool CheckPointOutOfScreen(Vector3 point, Vector2 screen) => point.X < 0 || point.X > screen.X || point.Y < 0 || point.Y > screen.Y;

    /// <summary>Extends a rectangle, given by its minimum and maximum corner, so that it contains the points where an edge of a 3D box crosses the border of
    /// the screen.</summary>
    static void GetInterceptionPoint(Vector3 from, Vector3 to, Vector2 screen, ref Vector2 min, ref Vector2 max)
    {
        if (from.Z < 0 || to.Z < 0)
            return;

        var start = new Vector2(from.X, from.Y);
        var direction = new Vector2(to.X - from.X, to.Y - from.Y);
        foreach (var fraction in (ReadOnlySpan<float>)[-start.X / direction.X, (screen.X - start.X) / direction.X,
            -start.Y / direction.Y, (screen.Y - start.Y) / direction.Y])
        {
            var point = start + direction * fraction;
            // rounding may put the calculated point slightly outside the screen
            if (fraction is >= 0 and <= 1 && point.X >= -0.01f && point.X <= screen.X + 0.01f && point.Y >= -0.01f && point.Y <= screen.Y + 0.01f)
                GetMinMax(Vector2.Clamp(point, Vector2.Zero, screen), ref min, ref max);
        }
    }

    public static Box2 CalculateCombineScreenRect(SceneObject transform, Box3 bounds, Cameras? camera, out bool outOfScreen) =>
        CalculateScreenRectFromBound(transform, camera, bounds, out outOfScreen);

    /// <param name="outOfScreen">True if one of the boxes is outside the screen.</param>
    public static Box2 CalculateCombineScreenRect(Dictionary<SceneObject, Box3> bounds, Cameras? camera, out bool outOfScreen)
    {
        var all = default(Box2);
        outOfScreen = false;
        foreach (var (transform, box) in bounds)
        {
            CalculateCombineRect(ref all, CalculateScreenRectFromBound(transform, camera, box, out var isOut));
            outOfScreen |= isOut;
        }
        return all;
    }

    /// <summary>Extends a rectangle so that it contains another. Rectangles without a size are ignored.</summary>
    public static void CalculateCombineRect(ref Box2 combined, Box2 rect)
    {
        if (rect.Size != Vector2.Zero)
            combined = combined.Size == Vector2.Zero ? rect : combined.Union(rect);
    }
}
