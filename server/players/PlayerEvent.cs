namespace Vantor.Server;

/// <summary>Base class for events that an operation reports to all features, such as a sold item or an upgraded building.</summary>
public abstract record PlayerEvent;
