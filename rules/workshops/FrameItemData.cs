namespace Vantor;

/// <summary>One frame: what it needs and what it becomes.</summary>
public class FrameItemData
{
    /// <summary>The frame's kind of item.</summary>
    public string id = "";
    public FrameType frameType;
    public FramePart[] parts = [];
    public string newItemId = "";

    /// <summary>What it becomes with the golden skin.</summary>
    public string? goldItemId;

    /// <summary>The parts that it yields when it is dismantled.</summary>
    public int minParts;
    public int maxParts;
}
