namespace Vantor.Events;

public record TriggerDestroyParticleTextualFeedbacks : GameEvent;
