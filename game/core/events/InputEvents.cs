namespace Vantor.Events.Input;

public record OnTap(bool isPointerOverUIObject, CustomTouch touchData) : GameEvent;

/// <summary>Something of the world is tapped. What comes while a page or popup has only just changed is told a moment later, if the same page is there and nothing lies over the place.</summary>
public record OnWorldTap(Vector2 place) : GameEvent;

public record OnStartClick(bool isPointerOverUIObject) : GameEvent;

/// <param name="holdTime">Seconds for which the touch was held.</param>
public record OnEndClick(float holdTime, bool isPointerOverUIObject) : GameEvent;

/// <param name="holdTime">Seconds for which the touch has been held.</param>
public record OnHoldClick(float holdTime, CustomTouch tempTouch, TouchPhase phase, bool isPointerOverUIObject) : GameEvent;

public record OnSwipe(Vector2 direction) : GameEvent;

public record OnHurryUpBuilding : GameEvent;
