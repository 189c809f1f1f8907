namespace Vantor.Events;

/// <summary>Plays a sound, or stops it.</summary>
public record TriggerAudio(PlayAudioData data, bool mustStop = false) : GameEvent;

/// <summary>Plays a character's voice, or stops it.</summary>
public record TriggerNpcAudio(NpcAudioData audio, bool mustStop = false) : GameEvent;

/// <param name="loudness">Volume to which the music fades, as a fraction of its normal volume.</param>
public record TriggerSetAudioParameters(AudioType audioType, float pitch = AudioConstants.BASE_PITCH, float loudness = 1) : GameEvent;
