namespace Vantor;

/// <summary>The player's segments and groups in A/B tests, as the account service assigned them. The segments are saved on this device.</summary>
public static class HvTestABTool
{
    public const string EXPERIMENT_SLOT_FORMAT = "experiment_slot_{0}";
    public const string DEFAULT_EMPTY_SEGMENT = "no_segment";
    public const int EXPERIMENT_SLOTS = 4;

    static AbTestAssignment Current => World.Current.GetSingleton<AbTestAssignment>();

    /// <summary>The player's test groups, separated by commas.</summary>
    public static string groups => Current.CommaSeparatedPlayerGroups;

    /// <summary>True if the account service has answered since the game started.</summary>
    public static bool requestSucceeded
    {
        get => Current.HasReceivedAssignment;
        set => Current.HasReceivedAssignment = value;
    }

    /// <summary>Returns the first A/B test segment that the player belongs to, or <see cref="DEFAULT_EMPTY_SEGMENT"/>.</summary>
    public static string GetFirstSegment()
    {
        foreach (var segment in Current.SegmentNameOfEachExperiment)
            if (segment.Length > 0 && segment != DEFAULT_EMPTY_SEGMENT)
                return segment;
        return DEFAULT_EMPTY_SEGMENT;
    }

    /// <summary>Returns the names of the player's segments, separated by "&amp;".</summary>
    public static string GetSegmentsQueryString() =>
        string.Join('&', Current.SegmentNameOfEachExperiment.Where(static segment => !string.IsNullOrWhiteSpace(segment)));

    /// <summary>Returns the key under which the player's segment in an A/B test is saved in the preferences. The keys are numbered from 1.</summary>
    static string GetSlotKeyFormated(int slot) => string.Format(CultureInfo.InvariantCulture, EXPERIMENT_SLOT_FORMAT, slot + 1);

    /// <summary>Replaces the player's segments and saves them. Slots without a new segment become empty.</summary>
    public static void OverrideSegments(List<string> segments)
    {
        var emptySlotCount = Math.Max(0, EXPERIMENT_SLOTS - segments.Count);
        Current.SegmentNameOfEachExperiment = [.. segments, .. Enumerable.Repeat("", emptySlotCount)];
        foreach (var (slot, segment) in Current.SegmentNameOfEachExperiment.Index())
            PlayerPrefs.SetString(GetSlotKeyFormated(slot), segment);
    }

    public static void OverrideGroups(List<string> groups) => Current.CommaSeparatedPlayerGroups = string.Join(',', groups);

    sealed class AbTestAssignment
    {
        public string[] SegmentNameOfEachExperiment =
            [.. Enumerable.Range(0, EXPERIMENT_SLOTS).Select(static slot => PlayerPrefs.GetString(GetSlotKeyFormated(slot)))];
        public string CommaSeparatedPlayerGroups = "";
        public bool HasReceivedAssignment;
    }
}
