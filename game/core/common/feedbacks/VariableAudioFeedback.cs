namespace Vantor.Feedbacks;

/// <summary>Plays a random one of a character's phrases.</summary>
public class VariableAudioFeedback : BaseFeedback
{
    public NpcAudioData[] data = [];

    public override void PlayFeedback() => Send(new TriggerNpcAudio(RandomUtils.GetRandomFromArray(data)));

    public override void StopFeedback() { }
}
