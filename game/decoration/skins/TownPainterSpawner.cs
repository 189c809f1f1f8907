namespace Vantor;

/// <summary>Adds the painter to the city's square whenever the city is built.</summary>
public sealed class TownPainterSpawner : Component
{
    protected override void OnCreated() => TownPainter.AddToSquare(Object.Get<CitySkinSystem>()!.defaultCity);
}
