namespace Kindra.ConsentManagementPlatform.Interfaces;

/// <summary>Receives a call when the player's consent has been requested, with any result.</summary>
public interface IKicmpConsentHandler
{
    void KicmpConsentFinish();
}
