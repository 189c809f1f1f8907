namespace Vantor;

/// <summary>Owns the pins of the world map.</summary>
public abstract class MapController : Component
{
    /// <summary>Creates the pins, unless they stand already.</summary>
    public abstract void InitializePins();
}
