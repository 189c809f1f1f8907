namespace Vantor;

/// <summary>Adds the painter to the city's square whenever the city is built.</summary>
public sealed class TownPainterCharacterSpawner : Component
{
    protected override void OnCreated() => TownPainterCharacter.AddToTownSquare(Object.Get<CitySkinSystem>()!.defaultCity);
}
