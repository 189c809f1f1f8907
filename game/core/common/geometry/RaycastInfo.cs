namespace Vantor;

/// <summary>Describes what a ray has hit.</summary>
public record RaycastInfo(RayHit raycastHit)
{
    public SceneObject hitObject => raycastHit.HitObject;
    public Vector3 hitPoint => raycastHit.Point;
    public LayerType objectLayer => (LayerType)hitObject.Layer;
    public BoxCollider collider => raycastHit.Collider;
}
