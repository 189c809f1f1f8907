namespace Vantor.Audio;

/// <summary>Lets the game be heard from its first scene on.</summary>
public sealed class AudioFeature : IFeature
{
    public void AddTo(World world) => AudioController.Build(world);
}
