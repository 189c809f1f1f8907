namespace Vantor.Events;

/// <summary>Plays a sound, or stops it.</summary>
public record TriggerAudio(PlayAudioData data, bool mustStop = false) : GameEvent;

/// <summary>Plays a character's voice, or stops it.</summary>
public record TriggerNpcAudio(NpcAudioData audio, bool mustStop = false) : GameEvent;

/// <param name="loudness">The music fades to this share of its usual volume.</param>
public record TriggerSetAudioParameters(AudioType audioType, float pitch = AudioConstants.BASE_PITCH, float loudness = 1) : GameEvent;
