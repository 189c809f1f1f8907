namespace Vantor.UI;

/// <summary>Adds character messages to the game. They work in all scenes.</summary>
public sealed class CharacterDialogFeature : IFeature
{
    public void AddTo(World world) =>
        PersistentSystems.RegisterSystem(world,
            static owner => GenericCharacterDialog.Build(Canvas.Create("talks", PersistentSystems.CharacterDialogSortOrder, owner).Object));
}
