namespace Vantor.SettingsData;

/// <summary>A frame and what it takes to build its vehicle.</summary>
public class FrameItemData
{
    /// <summary>The kind of item that the frame is.</summary>
    public string id = "";
    public FrameType frameType;
    public FramePart[] parts = [];

    /// <summary>What is built.</summary>
    public string newItemId = "";

    /// <summary>What is built when the golden skin was bought; may be empty.</summary>
    public string? goldItemId;

    /// <summary>Fewest and most parts that dismantling the frame can give.</summary>
    public int minParts;
    public int maxParts;

    public int GetTotalAmountOfNecessaryParts() => parts.Sum(static part => part.amount);

    public FramePart? GetSpecificPart(string partId) => Array.Find(parts, part => part.itemConfigId == partId);
}
