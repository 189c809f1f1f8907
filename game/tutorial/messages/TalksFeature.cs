namespace Vantor.UI;

/// <summary>Characters speak wherever the player is.</summary>
public sealed class TalksFeature : IFeature
{
    public void AddTo(World world) =>
        LastingSystems.Add(world, static owner => GenericCharacterDialog.Build(Canvas.Create("talks", LastingSystems.TalkOrder, owner).Object));
}
