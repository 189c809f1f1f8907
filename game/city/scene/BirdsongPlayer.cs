namespace Vantor;

/// <summary>Plays birdsong over the city at random intervals, unless the player has switched off ambient sounds.</summary>
sealed class BirdsongPlayer : Component
{
    const float MinPauseSeconds = 2.5f, MaxPauseSeconds = 13;

    static readonly PlayAudioData[] songs =
        [CreateSong(AudioList.CITY_BIRD_1), CreateSong(AudioList.CITY_BIRD_2), CreateSong(AudioList.CITY_BIRD_3)];

    float pauseSecondsLeft = MinPauseSeconds;

    protected override void OnStep()
    {
        pauseSecondsLeft -= World.Time.DeltaSeconds;
        if (pauseSecondsLeft > 0)
            return;

        pauseSecondsLeft = Maths.Lerp(MinPauseSeconds, MaxPauseSeconds, World.Random.NextSingle());

        // an ad mutes the music and the ambient sounds, but not sound effects such as these songs
        if (GameData.PlayerConfigs.enabledAmbience && !ExpiryGracePeriod.IsAdPlaying)
            Send(new TriggerAudio(songs[World.Random.Next(songs.Length)]));
    }

    /// <summary>Creates a song that sounds a little different each time.</summary>
    static PlayAudioData CreateSong(AudioList clip) => new()
    {
        audioClip = clip,
        useCustomVolume = true,
        useRandomVolume = true,
        randomVolume = new(0.15f, 0.6f),
        useCustomPitch = true,
        useRandomPitch = true,
        randomPitch = new(0.9f, 1.15f),
        useCustomPriority = true,
        priority = AudioSource.NormalStopPriority + 60,
    };
}
