namespace Vantor;

/// <summary>Adds the name of the kiosk's text table to TextTables.</summary>
public static class KioskTextExtensions
{
    extension(TextTables)
    {
        public static string Kiosk => "KioskLocalization";
    }
}
