namespace Vantor;

/// <summary>The player's test segments and client groups, as the account service gave them.</summary>
public static class HvTestABTool
{
    sealed class Assignment
    {
        public string[] Segments = [];
        public string Groups = "";
        public bool HasAnswer;
    }

    static Assignment Now => World.Current.Slot<Assignment>();

    /// <summary>The client groups, joined by commas.</summary>
    public static string groups => Now.Groups;

    /// <summary>The account service has answered since the start.</summary>
    public static bool requestSucceeded
    {
        get => Now.HasAnswer;
        set => Now.HasAnswer = value;
    }

    public static string GetSegmentsQueryString() => string.Join('&', Now.Segments.Where(static segment => !string.IsNullOrWhiteSpace(segment)));

    public static void OverrideSegments(List<string> segments) => Now.Segments = [.. segments];

    public static void OverrideGroups(List<string> groups) => Now.Groups = string.Join(',', groups);
}
