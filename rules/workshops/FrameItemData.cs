namespace Vantor.SettingsData;

/// <summary>The settings of a vehicle frame: the parts that it needs, and the vehicle that is built from it.</summary>
public class FrameItemData
{
    /// <summary>The item id of the vehicle frame.</summary>
    public string id = "";
    public FrameType frameType;
    public FramePart[] parts = [];

    /// <summary>The item id of the assembled vehicle.</summary>
    public string newItemId = "";

    /// <summary>The item id of the vehicle with a golden skin. It is null or empty if there is no such version.</summary>
    public string? goldItemId;

    /// <summary>The smallest number of parts that the player gets for dismantling the vehicle frame.</summary>
    public int minParts;

    /// <summary>The largest number of parts that the player gets for dismantling the vehicle frame.</summary>
    public int maxParts;

    public int GetTotalAmountOfNecessaryParts() => parts.Sum(static part => part.amount);

    public FramePart? GetSpecificPart(string partId) => Array.Find(parts, part => part.itemConfigId == partId);
}
