namespace Vantor;

/// <summary>Adds a painter to the city's square when the scene of the city is created.</summary>
public sealed class CityPainterCharacterSpawner : Component
{
    protected override void OnCreated() => CityPainterCharacter.AddToCitySquare(Object.Get<CitySkinSystem>()!.defaultCity);
}
