namespace Vantor;

/// <summary>Remembers since when the player has seen a laundry machine run. Only the progress bar needs it, so it is stored on this device.</summary>
public static class CleaningProgressStore
{
    const string CLEANING_START_KEY = "cleaningStartKey_{0}", CLEANING_END_KEY = "cleaningEndKey_{0}", Format = "O";

    /// <summary>Returns the whole time that the progress bar stands for. If the remembered time is over, a new one begins now.</summary>
    public static TimeSpan GetTotalTime(int slotNumber, DateTime endTime)
    {
        var now = GameTimeController.GetServerCurrentTime();
        if (Read(CLEANING_END_KEY, slotNumber) > now && Read(CLEANING_START_KEY, slotNumber) is { } start)
            return endTime - start;
        Write(slotNumber, now.ToString(Format, CultureInfo.InvariantCulture), endTime.ToString(Format, CultureInfo.InvariantCulture));
        return endTime - now;
    }

    public static void Clear(int slotNumber)
    {
        if (PlayerPrefs.GetString(GetKey(CLEANING_END_KEY, slotNumber)).Length > 0)
            Write(slotNumber, "", "");
    }

    static DateTime? Read(string key, int slotNumber) =>
        DateTime.TryParse(PlayerPrefs.GetString(GetKey(key, slotNumber)), CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            ? time : null;

    static void Write(int slotNumber, string start, string end)
    {
        PlayerPrefs.SetString(GetKey(CLEANING_START_KEY, slotNumber), start);
        PlayerPrefs.SetString(GetKey(CLEANING_END_KEY, slotNumber), end);
    }

    static string GetKey(string key, int slotNumber) => string.Format(CultureInfo.InvariantCulture, key, slotNumber);
}
