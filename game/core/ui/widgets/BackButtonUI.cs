using Engine;

namespace Vantor.UI;

/// <summary>A button that leaves its screen; the back key presses the newest one.</summary>
public class BackButtonUI : Component
{
    public virtual void OnBack() { }
}
