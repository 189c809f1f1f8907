namespace Vantor.Audio;

/// <summary>Creates the audio controller when the game starts.</summary>
public sealed class AudioFeature : IFeature
{
    public void AddTo(World world) => AudioController.GetOrCreate(world);
}
