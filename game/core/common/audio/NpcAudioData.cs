namespace Vantor.Audio;

/// <summary>A character's voice, in place of one of the game's sounds.</summary>
public class NpcAudioData : PlayAudioData
{
    public AudioClip? npcAudioClip;
}
