namespace Kindra.ConsentManagementPlatform;

public enum ConsentStatus
{
    Unknown = 0,
    NotRequired = 1,
    Required = 2,
    Obtained = 3,
}

public enum PrivacyOptionsRequirement
{
    Unknown = 0,
    NotRequired = 1,
    Required = 2,
}

/// <summary>Asks players which data may be used for ads, where the law wants it, and keeps their answers.</summary>
public interface IConsentService
{
    ConsentStatus Status { get; }
    PrivacyOptionsRequirement PrivacyOptions { get; }

    /// <summary>Finds out what applies to this player. The result is what went wrong, or null.</summary>
    Task<string?> UpdateInformation(bool isUnderAge);

    /// <summary>Ends when the player has dismissed the form, at once when none is required. The result is what went wrong, or null.</summary>
    Task<string?> ShowFormIfRequired();
}

/// <summary>The service of a game that hands no data on: there is nothing to ask.</summary>
public sealed class NothingToConsent : IConsentService
{
    public ConsentStatus Status { get; private set; }
    public PrivacyOptionsRequirement PrivacyOptions { get; private set; }

    public Task<string?> UpdateInformation(bool isUnderAge)
    {
        (Status, PrivacyOptions) = (ConsentStatus.NotRequired, PrivacyOptionsRequirement.NotRequired);
        return Task.FromResult<string?>(null);
    }

    public Task<string?> ShowFormIfRequired() => Task.FromResult<string?>(null);
}
