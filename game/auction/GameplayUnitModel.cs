namespace Vantor;

/// <summary>One unit of an auction's lot while it is played.</summary>
public abstract class GameplayUnitModel;
