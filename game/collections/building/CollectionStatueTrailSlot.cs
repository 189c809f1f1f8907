namespace Vantor.UI;

/// <summary>One level of a collection's statue: dark until it is reached.</summary>
public class CollectionStatueTrailSlot
{
    public SceneObject parent = null!, locked = null!, unlocked = null!;
}
