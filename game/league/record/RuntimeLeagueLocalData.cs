namespace Vantor.RuntimeData;

/// <summary>The state of the league registration that is stored on this device.</summary>
public class RuntimeLeagueLocalData
{
    public bool showedLeaguePresentation;

    /// <summary>Number of failed attempts to join a group since the last success.</summary>
    public int asyncRegistrationAttempts;
    public bool firstLeagueRegistration;
    public DateTime? lastCheckedLeagueStatusDate;
    public DateTime? lastRetryRegisterDate;
    public RegisterLeagueStatus lastRegisterLeagueStatus;
}

sealed class LeaguePresentationOneTimeHints : IOneTimeHints
{
    public void MarkAllHintsAsSeen() => RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
}

[SavedOnDevice("leagueLocalData")]
public class RuntimeLeagueLocalScriptable : RuntimeScriptable<RuntimeLeagueLocalData>;
