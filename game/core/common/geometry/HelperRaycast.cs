namespace Vantor;

/// <summary>Finds 3D objects under the pointer. A layer mask has one bit for each <see cref="LayerType"/> that can be hit.</summary>
public static class HelperRaycast
{
    const float SphereRadius = 0.3f;
    const int RandomRayCount = 20;
    const float RandomRayRadiusInPixels = 30;

    static Vector2 PointerPosition => World.Current.Input.PointerPosition;

    static int GetMask(LayerType layer) => 1 << (int)layer;

    public static int GetLayerMask(LayerType[] layers) => layers.Aggregate(0, static (mask, layer) => mask | GetMask(layer));

    /// <summary>Returns the first collider that a ray hits, or null if it hits none.</summary>
    /// <param name="sphereRaycast">Uses a thick ray, which hits small objects more easily.</param>
    public static RaycastInfo? GetWorldHit(Ray ray, int layerMask, float maxDistance = float.MaxValue, bool sphereRaycast = false)
    {
        var rayRadius = sphereRaycast ? SphereRadius : 0;
        var hit = World.Current.Colliders.CastRayAtBoxes(ray, layerMask, maxDistance, rayRadius);
        return hit is null ? null : new RaycastInfo(hit.Value);
    }

    /// <summary>Returns the 3D object under the pointer. Returns null if there is none, or if <see cref="InteractionManager"/> blocks it.</summary>
    public static SceneObject? GetObjectMouseWorldHit(Cameras? camera, int layerMask, bool sphereRaycast = false, float maxDistance = float.MaxValue)
    {
        if (camera is null)
            return null;

        var hit = GetWorldHit(camera.GetRay(PointerPosition), layerMask, maxDistance, sphereRaycast);
        return NullIfBlocked(hit?.hitObject);
    }

    /// <summary>Returns an object, or null if the player can't touch it now.</summary>
    static SceneObject? NullIfBlocked(SceneObject? target) => target is null || InteractionManager.Instance.IsBlocked(target) ? null : target;

    public static SceneObject? GetObjectMouseWorldHit(Cameras? camera, LayerType layer, bool sphereRaycast = false, float maxDistance = float.MaxValue) =>
        GetObjectMouseWorldHit(camera, GetMask(layer), sphereRaycast, maxDistance);

    /// <summary>Returns the object that is visible at a pixel. Tests the shapes of the models, not the boxes around them.</summary>
    public static SceneObject? FindVisibleObject(Cameras camera, Vector2 pixel, int layerMask)
    {
        var hit = World.Current.Colliders.CastRayAtModels(camera.GetRay(pixel), layerMask);
        return NullIfBlocked(hit?.HitObject);
    }

    /// <summary>Returns the world position under the pointer, or null if nothing is there.</summary>
    public static Vector3? GetPositionMouseWorldHit(Cameras? camera, int layerMask) =>
        camera is null ? null : GetWorldHit(camera.GetRay(PointerPosition), layerMask)?.hitPoint;

    /// <summary>Returns the world position under the pointer, or the origin if nothing is there.</summary>
    public static Vector3 GetMouseWorldPosition(Cameras? camera, int layerMask) => GetRaycastWorldPosition(camera, layerMask, PointerPosition);

    public static Vector3 GetMouseWorldPosition(Cameras? camera, LayerType layer) => GetMouseWorldPosition(camera, GetMask(layer));

    /// <summary>Returns the world position at a point of the screen, or the origin if nothing is there.</summary>
    public static Vector3 GetRaycastWorldPosition(Cameras? camera, int layerMask, Vector2 screenPoint)
    {
        var hit = camera is null ? null : GetWorldHit(camera.GetRay(screenPoint), layerMask);
        return hit?.hitPoint ?? Vector3.Zero;
    }

    /// <summary>Returns the world position at the lower left corner of the screen, despite the method's name.</summary>
    public static Vector3 GetCenterCameraPosition(Cameras? camera, int layerMask) => GetRaycastWorldPosition(camera, layerMask, Vector2.Zero);

    public static Vector3 GetCenterCameraPosition(Cameras? camera, LayerType layer) => GetCenterCameraPosition(camera, GetMask(layer));

    /// <summary>Casts several random rays near the pointer and returns what they hit, so that small objects are found even if the finger misses them.
    /// An object can be listed several times.</summary>
    public static List<SceneObject> GetObjectsRainRayCast(Cameras? camera, int layerMask)
    {
        var hitObjects = new List<SceneObject>();
        if (camera is null)
            return hitObjects;

        for (var count = 0; count < RandomRayCount; count++)
        {
            var ray = camera.GetRay(PointerPosition + GetRandomOffset());
            if (GetWorldHit(ray, layerMask) is { } hit)
                hitObjects.Add(hit.hitObject);
        }

        return hitObjects;
    }

    static Vector2 GetRandomOffset()
    {
        var (sin, cos) = MathF.SinCos(World.Current.Random.NextSingle() * MathF.Tau);
        return new Vector2(cos, sin) * World.Current.Random.NextSingle() * RandomRayRadiusInPixels;
    }

    public static List<SceneObject> GetObjectsRainRayCast(Cameras? camera, LayerType layer) => GetObjectsRainRayCast(camera, GetMask(layer));

    /// <summary>Checks whether an element is the topmost one of the interface at a point of the screen.</summary>
    public static bool CheckRectIsPointerOverByPosition(Vector2 screenPosition, SceneObject element) =>
        World.Current.Ui.Input.FindElementAt(screenPosition) == element;
}
