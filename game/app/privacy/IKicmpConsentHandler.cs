namespace Kindra.ConsentManagementPlatform.Interfaces;

/// <summary>Implemented by classes that must know when the request for the player's consent has ended, whatever its result.</summary>
public interface IKicmpConsentHandler
{
    void KicmpConsentFinish();
}
