namespace Vantor;

/// <summary>Finds what lies under the finger in the world. A layer mask holds a bit for each layer that counts.</summary>
public static class HelperRaycast
{
    const float SphereRadius = 0.3f;
    const int RainRays = 20;
    const float RainReach = 30;

    static Vector2 Pointer => World.Current.Input.Pointer;

    static int MaskOf(LayerType layer) => 1 << (int)layer;

    public static int GetLayerMask(LayerType[] layers) => layers.Aggregate(0, static (mask, layer) => mask | MaskOf(layer));

    /// <param name="sphereRaycast">A thick ray, for small things.</param>
    public static RaycastInfo? GetWorldHit(Ray ray, int layerMask, float maxDistance = float.MaxValue, bool sphereRaycast = false) =>
        World.Current.Colliders.Cast(ray, layerMask, maxDistance, sphereRaycast ? SphereRadius : 0) is { } hit ? new RaycastInfo(hit) : null;

    /// <summary>The object under the pointer, unless it may not be touched now.</summary>
    public static SceneObject? GetObjectMouseWorldHit(Cameras? camera, int layerMask, bool sphereRaycast = false, float maxDistance = float.MaxValue) =>
        camera is not null && GetWorldHit(camera.RayAt(Pointer), layerMask, maxDistance, sphereRaycast)?.hitObject is { } hit
            && !InteractionManager.Instance.IsBlocked(hit) ? hit : null;

    public static SceneObject? GetObjectMouseWorldHit(Cameras? camera, LayerType layer, bool sphereRaycast = false, float maxDistance = float.MaxValue) =>
        GetObjectMouseWorldHit(camera, MaskOf(layer), sphereRaycast, maxDistance);

    /// <summary>What is seen at a pixel: things count by their models, not by the boxes around them.</summary>
    public static SceneObject? GetObjectSeen(Cameras camera, Vector2 pixel, int layerMask) =>
        World.Current.Colliders.CastAtModels(camera.RayAt(pixel), layerMask)?.Object is { } seen && !InteractionManager.Instance.IsBlocked(seen) ? seen : null;

    public static Vector3? GetPositionMouseWorldHit(Cameras? camera, int layerMask) =>
        camera is null ? null : GetWorldHit(camera.RayAt(Pointer), layerMask)?.hitPoint;

    /// <summary>The point under the pointer; the origin when nothing is there.</summary>
    public static Vector3 GetMouseWorldPosition(Cameras? camera, int layerMask) => GetRaycastWorldPosition(camera, layerMask, Pointer);

    public static Vector3 GetMouseWorldPosition(Cameras? camera, LayerType layer) => GetMouseWorldPosition(camera, MaskOf(layer));

    public static Vector3 GetRaycastWorldPosition(Cameras? camera, int layerMask, Vector2 screenPoint) =>
        camera is null ? Vector3.Zero : GetWorldHit(camera.RayAt(screenPoint), layerMask)?.hitPoint ?? Vector3.Zero;

    /// <summary>The point at the screen's lower left corner.</summary>
    public static Vector3 GetCenterCameraPosition(Cameras? camera, int layerMask) => GetRaycastWorldPosition(camera, layerMask, Vector2.Zero);

    public static Vector3 GetCenterCameraPosition(Cameras? camera, LayerType layer) => GetCenterCameraPosition(camera, MaskOf(layer));

    /// <summary>What many rays close around the pointer hit: small things are found although the finger missed them. One hit often is listed often.</summary>
    public static List<SceneObject> GetObjectsRainRayCast(Cameras? camera, int layerMask)
    {
        var found = new List<SceneObject>();
        for (var ray = 0; ray < RainRays && camera is not null; ray++)
        {
            var (sin, cos) = MathF.SinCos(World.Current.Random.NextSingle() * MathF.Tau);
            var pixel = Pointer + new Vector2(cos, sin) * World.Current.Random.NextSingle() * RainReach;
            if (GetWorldHit(camera.RayAt(pixel), layerMask) is { } hit)
                found.Add(hit.hitObject);
        }
        return found;
    }

    public static List<SceneObject> GetObjectsRainRayCast(Cameras? camera, LayerType layer) => GetObjectsRainRayCast(camera, MaskOf(layer));

    /// <summary>Whether an element is the topmost one of the interface at a point of the screen.</summary>
    public static bool CheckRectIsPointerOverByPosition(Vector2 screenPosition, SceneObject element) =>
        World.Current.Ui.Pointers.Raycast(screenPosition) == element;
}
