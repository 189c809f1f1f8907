namespace Vantor.Server;

public sealed record ItemCleanedEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Reported when the player has collected an appraised item.</summary>
public sealed record ItemAppraisedEvent(RuntimeItemData Item) : PlayerEvent;

public sealed record RepairStartedEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Reported when the player has started to assemble a vehicle.</summary>
public sealed record AssemblyStartedEvent(FrameType VehicleType) : PlayerEvent;

/// <summary>Reported when the player has collected a new vehicle.</summary>
public sealed record VehicleBuiltEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Reported when the player has collected a successfully repaired item.</summary>
public sealed record ItemRepairedEvent(RuntimeItemData Item) : PlayerEvent;

/// <summary>Reported when the player has started to dismantle an item or a vehicle frame.</summary>
public sealed record ItemDismantledEvent(RuntimeItemData Item) : PlayerEvent;

public sealed record MaterialsDismantledEvent(CurrencyType Material, int Amount) : PlayerEvent;
