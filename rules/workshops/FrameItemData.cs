namespace Vantor.SettingsData;

/// <summary>The frame of a vehicle, and the parts that are needed to assemble it.</summary>
public class FrameItemData
{
    /// <summary>The item id of the frame.</summary>
    public string id = "";
    public FrameType frameType;
    public FramePart[] parts = [];

    /// <summary>The item id of the assembled vehicle.</summary>
    public string newItemId = "";

    /// <summary>The item id of the vehicle with a golden skin. Null or empty if there is none.</summary>
    public string? goldItemId;

    /// <summary>The minimum and maximum number of parts that the player gets for dismantling the frame.</summary>
    public int minParts;
    public int maxParts;

    public int GetTotalAmountOfNecessaryParts() => parts.Sum(static part => part.amount);

    public FramePart? GetSpecificPart(string partId) => Array.Find(parts, part => part.itemConfigId == partId);
}
