namespace Vantor;

/// <summary>Plays birdsong over the city at random intervals, unless the player has switched off ambient sounds.</summary>
sealed class Birdsong : Component
{
    const float Soonest = 2.5f, Latest = 13;

    static readonly PlayAudioData[] songs = [.. ((AudioList[])[AudioList.CITY_BIRD_1, AudioList.CITY_BIRD_2, AudioList.CITY_BIRD_3]).Select(static song => new PlayAudioData
    {
        audioClip = song,
        useCustomVolume = true,
        useRandomVolume = true,
        randomVolume = new(0.15f, 0.6f),
        useCustomPitch = true,
        useRandomPitch = true,
        randomPitch = new(0.9f, 1.15f),
        useCustomPriority = true,
        priority = AudioSource.NormalPriority + 60,
    })];

    float silence = Soonest;

    protected override void OnStep()
    {
        if ((silence -= World.Time.Delta) > 0)
            return;
        silence = Maths.Lerp(Soonest, Latest, World.Random.NextSingle());
        if (Containers.Get<RuntimePlayerConfigsScriptable>().Data.enabledAmbience)
            Send(new TriggerAudio(songs[World.Random.Next(songs.Length)]));
    }
}
