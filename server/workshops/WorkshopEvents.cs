namespace Vantor.Server;

public sealed record ItemCleaned(RuntimeItemData Item) : Fact;

/// <summary>The player has collected an appraised item.</summary>
public sealed record ItemAppraised(RuntimeItemData Item) : Fact;

public sealed record RepairStarted(RuntimeItemData Item) : Fact;

/// <summary>The player has started to assemble a vehicle.</summary>
public sealed record AssemblyStarted(FrameType Kind) : Fact;

/// <summary>The player has collected a new vehicle.</summary>
public sealed record VehicleBuilt(RuntimeItemData Item) : Fact;

/// <summary>The player has collected a successfully repaired item.</summary>
public sealed record ItemRepaired(RuntimeItemData Item) : Fact;

/// <summary>The player has started to dismantle an item or a frame.</summary>
public sealed record ItemDismantled(RuntimeItemData Item) : Fact;

public sealed record MaterialsDismantled(CurrencyType Material, int Amount) : Fact;
