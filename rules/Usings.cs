global using System.Globalization;
global using System.Numerics;
global using System.Text.Json;
global using System.Text.Json.Serialization;
global using Vantor.Databases;
global using Vantor.RuntimeData;
global using Vantor.SettingsData;
global using Vantor.Tutorial;
