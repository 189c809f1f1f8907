namespace Vantor.UI;

/// <summary>Adds character messages to the game. They work in all scenes.</summary>
public sealed class TalksFeature : IFeature
{
    public void AddTo(World world) =>
        LastingSystems.Add(world, static owner => GenericCharacterDialog.Build(Canvas.Create("talks", LastingSystems.TalkOrder, owner).Object));
}
