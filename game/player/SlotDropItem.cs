using Engine;

namespace Vantor.UI;

/// <summary>A slot that takes an item dropped on it.</summary>
public class SlotDropItem : Component
{
    /// <summary>Tapped while the slot is empty.</summary>
    public Button? button;
}
