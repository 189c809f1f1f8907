namespace Vantor;

/// <summary>Plays the ambient sound of the map: surf and gulls while the camera is near the coast, wind while it is further inland.</summary>
public sealed class MapAmbientSound : Component
{
    /// <summary>The sound of the surf starts when the point at which the camera looks is less than this number of metres from the coast.</summary>
    const float SurfStartDistance = 26;

    /// <summary>The sound of the surf stops when the point at which the camera looks is at least this number of metres from the coast.</summary>
    const float SurfEndDistance = 34;

    static readonly PlayAudioData windSound = CreateSound(AudioList.MAP_WIND),
        surfSound = CreateSound(AudioList.MAP_SURF), citySound = CreateSound(AudioList.MAIN_AMBIENCE);

    public SceneObject cameraTarget = null!;

    /// <summary>Points on the coastline.</summary>
    public Vector2[] coastPoints = [];

    PlayAudioData? currentSound;

    static PlayAudioData CreateSound(AudioList clip) => new() { audioClip = clip, audioType = AudioType.AMBIENCE };

    protected override void OnEnabled() => Send(new TriggerAudio(citySound, mustStop: true));

    protected override void OnDisabled() => ChangeSound(null);

    /// <summary>Plays the city's ambient sound again when the player leaves the map.</summary>
    public static void PlayCitySound() => Send(new TriggerAudio(citySound));

    protected override void OnStep()
    {
        // checks the distance only in some frames, but begins with a sound at once
        if (!HelperCore.IsFrameToUpdate() && currentSound is not null)
            return;

        var cameraPosition = new Vector2(cameraTarget.Position.X, cameraTarget.Position.Z);
        var coastDistance = float.MaxValue;
        foreach (var point in coastPoints)
            coastDistance = MathF.Min(coastDistance, Vector2.Distance(point, cameraPosition));

        // the surf stops at a larger distance than it starts, so that the sound doesn't change back and forth
        var surfDistance = currentSound == surfSound ? SurfEndDistance : SurfStartDistance;
        ChangeSound(coastDistance < surfDistance ? surfSound : windSound);
    }

    /// <param name="next">The new ambient sound, or null for none.</param>
    void ChangeSound(PlayAudioData? next)
    {
        if (next == currentSound)
            return;

        if (currentSound is not null)
            Send(new TriggerAudio(currentSound, mustStop: true));
        currentSound = next;
        if (next is not null)
            Send(new TriggerAudio(next));
    }
}
