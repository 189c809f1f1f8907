namespace Oskel.Events;

/// <summary>Base of everything that travels on the event bus.</summary>
public abstract record GameEvent;
