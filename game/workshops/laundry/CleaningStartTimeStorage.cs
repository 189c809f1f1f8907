namespace Vantor;

/// <summary>Stores on this device when each laundry machine began to work. These times are only needed to show the progress of the work.</summary>
public static class CleaningStartTimeStorage
{
    const string CLEANING_START_KEY = "cleaningStartKey_{0}", CLEANING_END_KEY = "cleaningEndKey_{0}", DateFormat = "O";

    /// <summary>Returns how long the machine needs for its current item, from the beginning to the end. The first call for an item stores its times.</summary>
    public static TimeSpan GetCleaningDuration(int slotNumber, DateTime cleaningEndTime)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var startTime = FindStoredStartTime(slotNumber, now);
        if (startTime is null)
        {
            // the work on the current item has just begun
            startTime = now;
            WriteTimes(slotNumber, start: FormatTime(now), end: FormatTime(cleaningEndTime));
        }

        return cleaningEndTime - startTime.Value;
    }

    /// <summary>Returns when the work on the current item began, or null if this wasn't stored yet.</summary>
    static DateTime? FindStoredStartTime(int slotNumber, DateTime now)
    {
        // the times of an earlier item may still be stored, but their end has passed
        var areTimesOfCurrentItem = ReadTime(CLEANING_END_KEY, slotNumber) > now;
        return areTimesOfCurrentItem ? ReadTime(CLEANING_START_KEY, slotNumber) : null;
    }

    public static void DeleteCleaningStartTime(int slotNumber)
    {
        if (PlayerPrefs.GetString(GetKey(CLEANING_END_KEY, slotNumber)).Length > 0)
            WriteTimes(slotNumber, start: "", end: "");
    }

    /// <summary>Returns a stored time, or null if there is none for this machine.</summary>
    static DateTime? ReadTime(string keyFormat, int slotNumber)
    {
        var text = PlayerPrefs.GetString(GetKey(keyFormat, slotNumber));
        var isTime = DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time);
        return isTime ? time : null;
    }

    static string FormatTime(DateTime time) => time.ToString(DateFormat, CultureInfo.InvariantCulture);

    static void WriteTimes(int slotNumber, string start, string end)
    {
        PlayerPrefs.SetString(GetKey(CLEANING_START_KEY, slotNumber), start);
        PlayerPrefs.SetString(GetKey(CLEANING_END_KEY, slotNumber), end);
    }

    static string GetKey(string keyFormat, int slotNumber) => string.Format(CultureInfo.InvariantCulture, keyFormat, slotNumber);
}
