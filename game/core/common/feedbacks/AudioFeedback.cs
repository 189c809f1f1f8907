namespace Vantor.Feedbacks;

/// <summary>Plays a sound, or a random one of several.</summary>
public class AudioFeedback : BaseFeedback
{
    public Type type;
    public PlayAudioData data = new();
    public PlayAudioData[] datas = [];

    /// <summary>True if stopping the feedback also stops its sound.</summary>
    public bool mustStop;

    PlayAudioData? audioData;

    public AudioFeedback()
    {
    }

    public AudioFeedback(SoundName sound) => data.audioClip = sound;

    public override void PlayFeedback()
    {
        audioData = type == Type.RANDOM ? RandomUtils.GetRandomFromArray(datas) : data;
        Send(new TriggerAudio(audioData));
    }

    public override void StopFeedback()
    {
        if (audioData is not null && mustStop)
            Send(new TriggerAudio(audioData, mustStop: true));
        audioData = null;
    }

    public enum Type
    {
        NORMAL = 0,
        RANDOM = 1,
    }
}
