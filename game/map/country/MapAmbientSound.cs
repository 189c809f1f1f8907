namespace Vantor;

/// <summary>Plays the ambient sound of the map: surf and gulls while the camera is near the coast, wind while it is further inland.</summary>
public sealed class MapAmbientSound : Component
{
    /// <summary>Distance between camera and coast below which the surf begins, in metres.</summary>
    const float SurfStartDistance = 26;

    /// <summary>Distance between camera and coast above which the surf ends, in metres.</summary>
    const float SurfEndDistance = 34;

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
        var (cameraPosition, nearest) = (new Vector2(camera.Position.X, camera.Position.Z), float.MaxValue);
        foreach (var point in coast)
            nearest = MathF.Min(nearest, Vector2.Distance(point, cameraPosition));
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
