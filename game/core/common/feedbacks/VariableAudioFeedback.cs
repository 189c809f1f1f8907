namespace Vantor.Feedbacks;

/// <summary>Plays a randomly chosen voice clip of a character.</summary>
public class VariableAudioFeedback : BaseFeedback
{
    public NpcAudioData[] data = [];

    public override void PlayFeedback() => Send(new TriggerNpcAudio(RandomUtils.GetRandomFromArray(data)));

    public override void StopFeedback() { }
}
