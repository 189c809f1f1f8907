namespace Vantor.Events.Input;

public record OnTap(bool isPointerOverUIObject, CustomTouch touchData) : GameEvent;

/// <summary>Sent when the player taps the 3D world. While a page or popup is opening or closing, the event is delayed.
/// Afterwards it is sent only if the same page is still open and nothing covers the position.</summary>
public record OnWorldTap(Vector2 screenPosition) : GameEvent;

public record OnStartClick(bool isPointerOverUIObject) : GameEvent;

/// <param name="holdTime">Seconds for which the touch was held. If it began on the interface, half a second is added.</param>
public record OnEndClick(float holdTime, bool isPointerOverUIObject) : GameEvent;

/// <param name="holdTime">Seconds for which the touch has been held. If it began on the interface, half a second is added.</param>
public record OnHoldClick(float holdTime, CustomTouch tempTouch, TouchPhase phase, bool isPointerOverUIObject) : GameEvent;

public record OnSwipe(Vector2 direction) : GameEvent;

public record OnHurryUpBuilding : GameEvent;
