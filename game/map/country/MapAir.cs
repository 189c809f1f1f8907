namespace Vantor;

/// <summary>What is heard over the map: wind inland, surf and gulls near the sea.</summary>
public sealed class MapAir : Component
{
    /// <summary>How near the sea has to be, and how far before the wind returns.</summary>
    const float Near = 26, Far = 34;

    static readonly PlayAudioData wind = Sound(AudioList.MAP_WIND), surf = Sound(AudioList.MAP_SURF), town = Sound(AudioList.MAIN_AMBIENCE);

    public SceneObject camera = null!;

    /// <summary>The outline of the land.</summary>
    public Vector2[] coast = [];

    PlayAudioData? playing;

    static PlayAudioData Sound(AudioList clip) => new() { audioClip = clip, audioType = AudioType.AMBIENCE };

    protected override void OnEnabled() => Send(new TriggerAudio(town, mustStop: true));

    protected override void OnDisabled() => Play(null);

    /// <summary>Back in the town, its own air returns.</summary>
    public static void ReturnToTown() => Send(new TriggerAudio(town));

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate() && playing is not null)
            return;
        var (place, nearest) = (new Vector2(camera.Position.X, camera.Position.Z), float.MaxValue);
        foreach (var point in coast)
            nearest = MathF.Min(nearest, Vector2.Distance(point, place));
        Play(nearest < (playing == surf ? Far : Near) ? surf : wind);
    }

    void Play(PlayAudioData? next)
    {
        if (next == playing)
            return;
        if (playing is not null)
            Send(new TriggerAudio(playing, mustStop: true));
        playing = next;
        if (next is not null)
            Send(new TriggerAudio(next));
    }
}
