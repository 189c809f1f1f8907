namespace Vantor;

/// <summary>Adds a painter to the city's square when the scene of the city is created.</summary>
public sealed class TownPainterCharacterSpawner : Component
{
    protected override void OnCreated() => TownPainterCharacter.AddToTownSquare(Object.Get<CitySkinSystem>()!.defaultCity);
}
