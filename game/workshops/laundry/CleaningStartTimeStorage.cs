namespace Vantor;

/// <summary>Stores on this device when each laundry machine began to work. These times are only needed to show the progress of the work.</summary>
public static class CleaningStartTimeStorage
{
    const string CLEANING_START_KEY = "cleaningStartKey_{0}", CLEANING_END_KEY = "cleaningEndKey_{0}", DateFormat = "O";

    /// <summary>Returns how long the machine works on its item. If no start time is stored for this item, the work counts as begun now.</summary>
    public static TimeSpan GetCleaningDuration(int slotNumber, DateTime cleaningEndTime)
    {
        var now = GameTimeController.GetServerCurrentTime();
        if (ReadTime(CLEANING_END_KEY, slotNumber) > now && ReadTime(CLEANING_START_KEY, slotNumber) is { } start)
            return cleaningEndTime - start;

        WriteTimes(slotNumber, now.ToString(DateFormat, CultureInfo.InvariantCulture), cleaningEndTime.ToString(DateFormat, CultureInfo.InvariantCulture));
        return cleaningEndTime - now;
    }

    public static void DeleteCleaningStartTime(int slotNumber)
    {
        if (PlayerPrefs.GetString(GetKey(CLEANING_END_KEY, slotNumber)).Length > 0)
            WriteTimes(slotNumber, "", "");
    }

    static DateTime? ReadTime(string key, int slotNumber) =>
        DateTime.TryParse(PlayerPrefs.GetString(GetKey(key, slotNumber)), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            ? time : null;

    static void WriteTimes(int slotNumber, string start, string end)
    {
        PlayerPrefs.SetString(GetKey(CLEANING_START_KEY, slotNumber), start);
        PlayerPrefs.SetString(GetKey(CLEANING_END_KEY, slotNumber), end);
    }

    static string GetKey(string key, int slotNumber) => string.Format(CultureInfo.InvariantCulture, key, slotNumber);
}
