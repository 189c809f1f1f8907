namespace Oskel.Events;

/// <summary>Base class of all events that <see cref="EventManager"/> sends.</summary>
public abstract record GameEvent;
