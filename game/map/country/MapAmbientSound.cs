namespace Vantor;

/// <summary>Plays the ambient sound of the map: wind inland, surf and gulls near the coast.</summary>
public sealed class MapAmbientSound : Component
{
    /// <summary>Distances from the coast in metres: the surf begins at the first and ends beyond the second.</summary>
    const float SurfStartDistance = 26, SurfEndDistance = 34;

    static readonly PlayAudioData wind = Sound(AudioList.MAP_WIND), surf = Sound(AudioList.MAP_SURF), citySound = Sound(AudioList.MAIN_AMBIENCE);

    public SceneObject camera = null!;

    /// <summary>Points on the coastline.</summary>
    public Vector2[] coast = [];

    PlayAudioData? playing;

    static PlayAudioData Sound(AudioList clip) => new() { audioClip = clip, audioType = AudioType.AMBIENCE };

    protected override void OnEnabled() => Send(new TriggerAudio(citySound, mustStop: true));

    protected override void OnDisabled() => Play(null);

    /// <summary>Plays the city's ambient sound again when the player leaves the map.</summary>
    public static void PlayCitySound() => Send(new TriggerAudio(citySound));

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate() && playing is not null)
            return;
        var (place, nearest) = (new Vector2(camera.Position.X, camera.Position.Z), float.MaxValue);
        foreach (var point in coast)
            nearest = MathF.Min(nearest, Vector2.Distance(point, place));
        Play(nearest < (playing == surf ? SurfEndDistance : SurfStartDistance) ? surf : wind);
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
