namespace Vantor.UI;

/// <summary>The objects that show whether one level of a collection's statue is reached.</summary>
public class CollectionStatueTrailSlot
{
    public SceneObject parent = null!, locked = null!, unlocked = null!;
}
