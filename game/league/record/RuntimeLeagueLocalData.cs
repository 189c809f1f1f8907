namespace Vantor.RuntimeData;

/// <summary>What this device remembers of registering for the league.</summary>
public class RuntimeLeagueLocalData
{
    public bool showedLeaguePresentation;

    /// <summary>Failed ones since the registration last settled.</summary>
    public int asyncRegistrationAttempts;
    public bool firstLeagueRegistration;
    public DateTime? lastCheckedLeagueStatusDate;
    public DateTime? lastRetryRegisterDate;
    public RegisterLeagueStatus lastRegisterLeagueStatus;
}

sealed class KnownLeague : IFirstTimes
{
    public void MarkSeen() => RuntimeLeagueData.Local.showedLeaguePresentation = true;
}

[SavedOnDevice("leagueLocalData")]
public class RuntimeLeagueLocalScriptable : RuntimeScriptable<RuntimeLeagueLocalData>;
