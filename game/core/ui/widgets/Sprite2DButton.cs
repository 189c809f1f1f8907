using Engine;

namespace Vantor;

/// <summary>Something of the city or the map that can be clicked like a button.</summary>
public class Sprite2DButton : Component
{
    public bool interactable = true;
}
