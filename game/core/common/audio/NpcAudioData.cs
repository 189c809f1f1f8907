namespace Vantor.Audio;

/// <summary>A request to play a character's voice instead of one of the game's sounds.</summary>
public class NpcAudioData : PlayAudioData
{
    public AudioClip? npcAudioClip;
}
