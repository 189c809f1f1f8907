namespace Kindra.ConsentManagementPlatform.Interfaces;

/// <summary>Is called when a consent flow has ended, whatever the result.</summary>
public interface IKicmpConsentHandler
{
    void KicmpConsentFinish();
}
