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

/// <summary>Asks the player for his consent to the use of personal data for ads, where the law requires it. Stores the answers.</summary>
public interface IConsentService
{
    ConsentStatus Status { get; }
    PrivacyOptionsRequirement PrivacyOptionsStatus { get; }

    /// <summary>Finds out whether privacy laws require the player's consent, and updates <see cref="Status"/> and <see cref="PrivacyOptionsStatus"/>. Returns
    /// an error message, or null if there was no error.</summary>
    Task<string?> UpdateRequirementsAndGetError(bool isUnderAge);

    /// <summary>
    /// Shows the consent form if it is required, and waits until the player has closed it. Returns an error message, or null if there was no error.
    /// </summary>
    Task<string?> ShowRequiredFormAndGetError();
}

/// <summary>A consent service for a game that doesn't share personal data. It never shows a form.</summary>
public sealed class ConsentNotRequiredService : IConsentService
{
    public ConsentStatus Status { get; private set; }
    public PrivacyOptionsRequirement PrivacyOptionsStatus { get; private set; }

    public Task<string?> UpdateRequirementsAndGetError(bool isUnderAge)
    {
        Status = ConsentStatus.NotRequired;
        PrivacyOptionsStatus = PrivacyOptionsRequirement.NotRequired;
        return Task.FromResult<string?>(null);
    }

    public Task<string?> ShowRequiredFormAndGetError() => Task.FromResult<string?>(null);
}
